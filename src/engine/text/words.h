#pragma once
#include <string>

// Where words begin and end, in any language. Places are bytes of the text.
struct WordRange {
  int begin, end;
};
WordRange WordAt(const std::string& text, int byte);  // or the blanks there
int NextWordEnd(const std::string& text, int byte);
int PreviousWordBegin(const std::string& text, int byte);
