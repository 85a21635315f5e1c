#include "collections/store/stored_records.h"

#include "interface/popups/questions.h"
#include "localization/localizeable_keys.h"

void WriteStoredRecords(const std::string& path, const std::string& json) {
  try {
    Files::Write(path, json);
    return Log::Debug("saved " + path);
  } catch (const Error& error) {
    Log::Error(std::string("the user's list is not saved: ") + error.what());
  }
  Tell(LocalizeableKeys::popupMessages::Default_Edit_Error_Message());
}
