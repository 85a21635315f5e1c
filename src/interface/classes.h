/*
 * Declares the common entry point and the folders' functions; a new folder needs a declaration
 * here and a call in AddInterfaceClasses.
 */
#pragma once

void AddInterfaceClasses();

// Each folder lists its own.
void AddInterfaceScreenClasses();
void AddInterfaceLayoutClasses();
void AddInterfacePopupsClasses();
void AddInterfaceTextsClasses();
void AddInterfaceWidgetsClasses();
void AddInterfaceListsClasses();
void AddInterfaceTablesClasses();
void AddInterfacePagesClasses();
void AddInterfaceMediaClasses();
void AddInterfacePlayersClasses();
