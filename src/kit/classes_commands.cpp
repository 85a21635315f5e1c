/*
 * Names each component for commands, invoking and loading in one CLASS line, in byte order, where
 * capitals come before small letters.
 */
#include "engine/scene/classes.h"
#include "kit/classes.h"
#include "kit/command_manager.h"
#include "kit/commands.h"
#include "kit/initialize_assets_catelogue.h"
#include "kit/invokeables.h"
#include "kit/loadables.h"
#include "kit/singleton_asset.h"
#include "kit/undo_redo.h"

void AddCommandClasses() {
  CLASS(ClearCommands);
  CLASS(CommandManager);
  CLASS(CommandReferenceList);
  CLASS(Conditional_GotNrOfRedoCommands);
  CLASS(Conditional_GotNrOfUndoCommands);
  CLASS(Conditional_GotRedoCommands);
  CLASS(Conditional_GotUndoCommands);
  CLASS(DEInitializeDeinitializeables);
  CLASS(DisableAddingCommands);
  CLASS(EnableAddingCommands);
  CLASS(GetableStringValue_NrRedoCommands);
  CLASS(GetableStringValue_NrUndoCommands);
  CLASS(InitializeAssetsCatelogue);
  CLASS(InvokeConditionally);
  // A search for this name finds only a macro call: INVOKER generates the class, and LIST_INVOKER
  // generates its plural.
  CLASS(InvokeDeInitializeable);
  CLASS(InvokeDeInitializeables);
  CLASS(InvokeDisplayer);
  // The shared base CommandInvoker isn't listed, only the two classes that give it an InvokeNow.
  CLASS(InvokeDoCommand);
  CLASS(InvokeInitializeable);
  CLASS(InvokeInitializeables);
  CLASS(InvokeInvokeableList);
  CLASS(InvokeLoadable);
  CLASS(InvokeResetable);
  CLASS(InvokeResetables);
  CLASS(InvokeReversible);
  CLASS(InvokeSaveable);
  CLASS(InvokeSetable);
  CLASS(InvokeSetableAtEndOfFrame);
  // An alias for InvokeSetupable with a vector of toggles. A template has no single type to list,
  // so another value type needs an alias and a line of its own.
  CLASS(InvokeSetupableToggleList);
  CLASS(InvokeTweenableIN);
  CLASS(InvokeTweenableOUT);
  CLASS(InvokeUndoCommand);
  CLASS(InvokeableCommand);
  CLASS(LoadLoadables);
  CLASS(Preference_UILabel);
  CLASS(PreviousStepStepableCommandReference);
  CLASS(RedoCommandTweenableManager);
  CLASS(RedoLastCommand);
  CLASS(ResetColorizationCommandReference);
  CLASS(SetCommandReference);
  CLASS(SetSetResetableCommandReference);
  CLASS(SetSetableResetableWithCommand);
  CLASS(SetUndoLastCommand);
  CLASS(SingletonAssetsCatelogue);
  CLASS(UndoCommandTweenableManager);
  CLASS(UndoRedoManager);
}
