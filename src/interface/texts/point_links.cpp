/*
 * Turns a point's clean name into display strings and a meridian tint, and leads a clicked link to
 * its point. A click comes in from the link handler, is checked against pointAccess, becomes a
 * question and selects the point only after a yes. Until something fills pointAccess, its defaults
 * know no point and clicks end there.
 */
#include "interface/texts/point_links.h"

#include <algorithm>
#include <array>

#include "interface/popups/questions.h"

namespace {

// Gives one entry per table, in the order asked. Without a LocalizationManager each entry is the
// name itself, so front() and at(1) still find something.
std::vector<std::string> NamesOf(const std::string& point,
                                 const LocalizationManager::Tables& tables) {
  auto* language = LocalizationManager::Instance();
  return language ? language->LocalizeSelectionObject(point, tables)
                  : std::vector<std::string>(tables.size(), point);
}
using enum selectionObjectLocalizationFiles;

}  // namespace

std::string PointCode(const std::string& name) {
  return NamesOf(name, {acupoints_point_code}).front();
}

std::string PointTitle(const std::string& name) {
  const auto names = NamesOf(name, {acupoints_point_code, acupoints_pinyin_tone});
  return names.at(0) + " " + names.at(1);
}

std::string PointCharacters(const std::string& name) {
  return NamesOf(name, {acupoints_chinese_characters}).front();
}

Tint MeridianColor(const std::string& name) {
  static constexpr std::array meridians{"LU",  "LI", "ST", "SP", "HT",  "SI", "BL",
                                        "KID", "P",  "SJ", "GB", "LIV", "DU", "REN"};
  // "ST_36" is cut to "ST"; a bare "ST" has no underscore and stays whole.
  const std::string code = name.substr(0, name.find('_'));
  if (std::ranges::find(meridians, code) == meridians.end()) return transparent;
  return {Assets::Find<ColorAsset>("value:" + code)};
}

// The name and question are taken by value because the coroutine still needs them after it has
// waited for the answer.
Task<> FollowPointLink(std::string name, std::string question) {
  if (!pointAccess.isKnown(name)) co_return;
  if (co_await Ask(question)) pointAccess.select(name);
}

void FollowPointLink(const std::string& name, const LocalizeableStringValue& question) {
  if (!pointAccess.isKnown(name)) return;
  FollowPointLink(name, question.Value() + " " + PointTitle(name)).Forget();
}

void FollowPointLinks::OnEnable() {
  if (clickHandler) ListenWhileEnabled<&FollowPointLinks::Follow>(clickHandler->OnLinkClicked);
}
