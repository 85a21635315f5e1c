/*
 * Stops writing without a login, opens the text form with its limits, and hands back unsent texts.
 */
#include "contributions/writing.h"

#include "account/user/user_manager.h"
#include "interface/lists/text_forms.h"

namespace contributions {

bool RequireLogin(const LocalizeableStringValue& message) {
  const auto& users = UserManager::Get();
  if (users.IsUserLoggedIn()) return true;
  // The caller gets false at once, even if the user then logs in.
  users.OpenLoginSignupPopup(message.Value()).Forget();
  return false;
}

void OpenTextForm(const FormHead& head, int longest, const std::string& preset,
                  std::function<void(std::string)> onComplete) {
  const auto form = TextInputPopup::Instance();
  form->Setup(head.button, head.title, head.icon);
  form->SetCharacterInputLimits(DefaultContributionContentData::shortest, longest);
  form->Open(preset, std::move(onComplete));
}

std::string UnsentTexts::PlaceOf(const std::string& subject) {
  // User 7 and subject "x" give "7 x", so accounts never share a text.
  return std::to_string(UserManager::Get().userData.id) + " " + subject;
}

std::string UnsentTexts::Take(const std::string& place) {
  // Removes the entry, so a text is handed out once.
  auto entry = texts_.extract(place);
  return entry ? std::move(entry.mapped()) : "";
}

}  // namespace contributions
