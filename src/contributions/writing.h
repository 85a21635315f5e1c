#pragma once
#include <functional>
#include <map>
#include <string>

#include "engine/ui/image.h"
#include "localization/type_localizers.h"

// What the actions on contributions and on comments share.
namespace contributions {

// What a server takes, in characters. That of a combination counts as JSON.
constexpr int longestText = 200, longestComment = 100, longestCombination = 4000;
constexpr int mostPoints = 100;

// Whether a user is logged in. If not, the message offers the way to the login.
bool RequireLogin(const LocalizeableStringValue& message);

struct FormHead {
  std::string button, title;
  Sprite* icon = nullptr;
};
void OpenTextForm(const FormHead& head, int longest, const std::string& preset,
                  std::function<void(std::string)> onComplete);

// A form closes before the server has answered. What didn't get there waits here, and is in the
// form again when the same user next writes in the same place.
class UnsentTexts {
 public:
  static std::string PlaceOf(const std::string& subject);  // for the user who is logged in now
  void Keep(const std::string& place, const std::string& text) { texts_[place] = text; }
  std::string Take(const std::string& place);  // empty if there is none

 private:
  std::map<std::string, std::string> texts_;
};

}  // namespace contributions
