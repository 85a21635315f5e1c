#pragma once
#include <string>

#include "engine/core/task.h"

// The default popup, for a text with "Ok" and for a question with "Yes" and "No".
void Tell(const std::string& text);
Task<> TellAsync(std::string text);  // ends when it has been closed
Task<bool> Ask(std::string question);
Task<bool> AskToDelete(std::string question);  // the same, with "Yes" in the colour of danger
void Announce(const std::string& text);        // a notice of success, which goes by itself
void Remark(const std::string& text);          // the same where there was nothing to do

// Opens an address with the system's program for it. One that nothing can open is shown, to be
// copied.
Task<> OpenLink(std::string address);
