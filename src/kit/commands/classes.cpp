/*
 * Passes the command classes to the engine in two groups, CLASS for the first and OFFERED for the
 * second. CommandManager is a singleton asset, while the others listen to it, query it or hand it
 * commands.
 */
#include "engine/scene/classes.h"

#include "kit/classes.h"
#include "kit/commands/command_manager.h"
#include "kit/commands/commands.h"
#include "kit/commands/show_hide.h"
#include "kit/commands/undo_redo.h"

void AddKitCommandsClasses() {
  CLASS(CommandManager);
  // This and the next name are aliases of one template, GotCommandsConditional, so a change to its
  // fields alters both.
  CLASS(Conditional_GotRedoCommands);
  CLASS(Conditional_GotUndoCommands);
  CLASS(RedoLastCommand);
  CLASS(SetUndoLastCommand);
  CLASS(ShowHideSceneObjects_SetableResetableReversable);
  CLASS(UndoRedoManager);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(ClearCommands);
  OFFERED(CommandReferenceList);
  OFFERED(Conditional_GotNrOfRedoCommands);
  OFFERED(Conditional_GotNrOfUndoCommands);
  OFFERED(DisableAddingCommands);
  OFFERED(EnableAddingCommands);
  OFFERED(GetableStringValue_NrRedoCommands);
  OFFERED(GetableStringValue_NrUndoCommands);
  OFFERED(InvokeableCommand);
  OFFERED(PreviousStepStepableCommandReference);
  OFFERED(RedoCommandTweenableManager);
  OFFERED(ResetColorizationCommandReference);
  OFFERED(SetCommandReference);
  OFFERED(SetSetResetableCommandReference);
  OFFERED(SetSetableResetableWithCommand);
  OFFERED(UndoCommandTweenableManager);
}
