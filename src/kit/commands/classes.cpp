#include "engine/scene/classes.h"

#include "kit/classes.h"
#include "kit/commands/command_manager.h"
#include "kit/commands/commands.h"
#include "kit/commands/show_hide.h"
#include "kit/commands/undo_redo.h"

void AddKitCommandsClasses() {
  CLASS(ClearCommands);
  CLASS(CommandManager);
  CLASS(CommandReferenceList);
  CLASS(Conditional_GotNrOfRedoCommands);
  CLASS(Conditional_GotNrOfUndoCommands);
  CLASS(Conditional_GotRedoCommands);
  CLASS(Conditional_GotUndoCommands);
  CLASS(DisableAddingCommands);
  CLASS(EnableAddingCommands);
  CLASS(GetableStringValue_NrRedoCommands);
  CLASS(GetableStringValue_NrUndoCommands);
  CLASS(InvokeableCommand);
  CLASS(PreviousStepStepableCommandReference);
  CLASS(RedoCommandTweenableManager);
  CLASS(RedoLastCommand);
  CLASS(ResetColorizationCommandReference);
  CLASS(SetCommandReference);
  CLASS(SetSetResetableCommandReference);
  CLASS(SetSetableResetableWithCommand);
  CLASS(SetUndoLastCommand);
  CLASS(ShowHideSceneObjects_SetableResetableReversable);
  CLASS(UndoCommandTweenableManager);
  CLASS(UndoRedoManager);
}
