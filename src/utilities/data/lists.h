/*
 * Decides at compile time what counts as absent or empty for a value of some type, and builds the
 * list helpers on that: trimming, moving, printing, logging and shuffling. Absence is the narrower
 * test and means an unset reference, pointer or optional; emptiness also covers texts and lists
 * without content and default values such as 0. Helpers that change a list do so in place.
 */
#pragma once
#include <algorithm>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/log.h"
#include "utilities/data/random.h"
#include "utilities/text/formats.h"
#include "utilities/text/text.h"

namespace GenericUtilities {

// An unset reference or pointer, or nothing in an optional.
template <class T>
bool IsAbsent(const T& value) {
  // Numbers convert to bool too, but are kept out, so 0 and false are values here and not absent.
  // is_constructible also accepts the explicit conversions of smart pointers and optionals.
  if constexpr (!std::is_arithmetic_v<T> && std::is_constructible_v<bool, const T&>) {
    return !static_cast<bool>(value);
  } else {
    return false;
  }
}

// Absent, a text or list without content, or equal to the default of its type.
template <class T>
bool CheckNullOrEmpty(const T& value) {
  // The first test that the type supports decides: a string or vector by empty(), the int 0 by
  // equality with int{}, and a type without == by absence alone.
  if constexpr (requires { value.empty(); }) {
    return value.empty();
  } else if constexpr (requires { value == T{}; }) {
    return IsAbsent(value) || value == T{};
  } else {
    return IsAbsent(value);
  }
}

}  // namespace GenericUtilities

namespace ListExtensions {

template <class T>
bool isNullOrEmpty(const T& value) {
  return GenericUtilities::CheckNullOrEmpty(value);
}

template <class T>
bool IsIndexWithinBounds(const std::vector<T>& list, int index) {
  return index >= 0 && std::cmp_less(index, list.size());
}

template <class T>
void RemoveEmptyIndexes(std::vector<T>& list) {
  // Takes out absent entries only. An empty string or a 0 stays, whereas Trim would take it off an
  // end.
  std::erase_if(list, GenericUtilities::IsAbsent<T>);
}

// Takes empty entries off both ends.
template <class T>
void Trim(std::vector<T>& list) {
  const auto isFilled = [](const T& entry) { return !isNullOrEmpty(entry); };
  // Empty entries between filled ones stay: {0, 5, 0, 7, 0} becomes {5, 0, 7}. If none is filled,
  // find_if returns the end and the whole list goes.
  list.erase(list.begin(), std::ranges::find_if(list, isFilled));
  while (!list.empty() && !isFilled(list.back())) list.pop_back();
}

// Puts an entry in front of the one that stands at newIndex now; the count means the end.
template <class T>
void Move(std::vector<T>& list, int oldIndex, int newIndex) {
  // A negative index turns into a huge size_t, so at() throws for it as well. Both checks come
  // before the erase, so a bad index leaves the list as it was.
  T entry = list.at(static_cast<size_t>(oldIndex));
  if (newIndex < 0 || std::cmp_greater(newIndex, list.size())) {
    throw std::out_of_range("an entry can't move to " + std::to_string(newIndex));
  }
  list.erase(list.begin() + oldIndex);
  // The erase moves everything behind oldIndex down by one, so a move towards the end has to aim
  // one lower. Move(0, 2) on {a, b, c, d} inserts at 1 and gives {b, a, c, d}.
  list.insert(list.begin() + newIndex - (oldIndex < newIndex ? 1 : 0), std::move(entry));
}

template <class T>
std::string AsString(const std::vector<T>& objList) {
  std::string text;
  for (const T& entry : objList) {
    // The line break goes before each entry, so a text that isn't empty starts with one.
    if (!GenericUtilities::IsAbsent(entry)) text += "\n" + TextOf(entry);
  }
  return text;
}

inline bool ContainsText(const std::vector<std::string>& stringList) {
  // The leading :: picks the text function; the plain name would find the list Trim of this
  // namespace.
  return std::ranges::any_of(stringList, [](const auto& text) { return !::Trim(text).empty(); });
}

template <class T>
bool ContainsDoubles(const std::vector<T>& list) {
  for (auto entry = list.begin(); entry != list.end(); ++entry) {
    // Compares each entry with those behind it. That is quadratic, but asks no more of T than ==.
    if (std::find(std::next(entry), list.end(), *entry) != list.end()) return true;
  }
  return false;
}

template <class T>
void DebugLogList(const std::vector<T>& objList, const std::string& startMessage,
                  bool seperateLines) {
  std::string header = "-Logging List: " + startMessage;
  if (seperateLines) Log::Info(header);
  if (objList.empty()) Log::Info("list is null or empty");
  for (const T& entry : objList) {
    const auto text = GenericUtilities::IsAbsent(entry) ? std::string() : TextOf(entry);
    // Either each entry is a log message of its own, or all are gathered into the header and
    // logged as one at the end.
    if (seperateLines) {
      Log::Info(text);
    } else {
      header += "\n-" + text;
    }
  }
  if (!seperateLines) Log::Info(header);
}

}  // namespace ListExtensions

namespace ListUtilities {

// Returns where the entry that stood at indexToTrack went.
template <class T>
int ShuffleReturnNewIndexPosition(std::vector<T>& list, int indexToTrack) {
  // Walks from the back and swaps each place with a random one at or before it. The tracked index
  // follows each swap: with index 1, last 3 and other 1 it becomes 3, and later rounds no longer
  // reach that place.
  for (int last = static_cast<int>(list.size()) - 1; last > 0; --last) {
    const int other = Random::Below(last + 1);
    std::swap(list[static_cast<size_t>(other)], list[static_cast<size_t>(last)]);
    if (indexToTrack == other) {
      indexToTrack = last;
    } else if (indexToTrack == last) {
      indexToTrack = other;
    }
  }
  return indexToTrack;
}

template <class T>
void Shuffle(std::vector<T>& list) {
  ShuffleReturnNewIndexPosition(list, 0);
}

}  // namespace ListUtilities
