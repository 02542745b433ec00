// Shortcuts for operations on lists and maps that take several lines with the standard library.
#pragma once

#include <algorithm>
#include <functional>
#include <set>
#include <span>
#include <stdexcept>
#include <type_traits>
#include <vector>

#include "base/random.h"

namespace base {

// --- lists

// Appends the item if `isCompatible` returns true for every element already in the list. Null pointers are
// never added. Returns true if the item was added.
template <class T, class Predicate>
bool AddOnce(std::vector<T>& list, std::type_identity_t<T> item, Predicate isCompatible) {
  if constexpr (requires { item == nullptr; } && !std::ranges::range<T>)
    if (item == nullptr) return false;
  if (!std::ranges::all_of(list, isCompatible)) return false;
  list.push_back(std::move(item));
  return true;
}
// Appends the item unless it is a null pointer or already in the list. Returns true if the item was added.
template <class T>
bool AddOnce(std::vector<T>& list, const std::type_identity_t<T>& item) {
  return AddOnce(list, item, [&](const T& other) { return other != item; });
}

// Removes the element at `index` and returns it. Returns `byDefault` if the index is out of range.
template <class T>
T GetValueAndRemove(std::vector<T>& list, std::ptrdiff_t index, std::type_identity_t<T> byDefault = {}) {
  if (index < 0 || index >= std::ssize(list)) return byDefault;
  T value = std::move(*(list.begin() + index));
  list.erase(list.begin() + index);
  return value;
}
template <class T>
T GetFirstAndRemove(std::vector<T>& list, std::type_identity_t<T> byDefault = {}) {
  return GetValueAndRemove(list, 0, std::move(byDefault));
}
template <class T>
T GetLastAndRemove(std::vector<T>& list, std::type_identity_t<T> byDefault = {}) {
  return GetValueAndRemove(list, std::ssize(list) - 1, std::move(byDefault));
}

// Returns a copy of the list without duplicates. If several elements have the same key, only the first one is
// kept.
template <class T, class KeyOf>
std::vector<T> DistinctBy(const std::vector<T>& list, KeyOf keyOf) {
  std::set<std::decay_t<std::invoke_result_t<KeyOf&, const T&>>> seen;
  std::vector<T> distinct;
  for (const T& item : list)
    if (seen.insert(std::invoke(keyOf, item)).second) distinct.push_back(item);
  return distinct;
}

// Splits the list into views of `partSize` elements. The last view may be shorter.
template <class T>
std::vector<std::span<const T>> SplitList(const std::vector<T>& list, std::size_t partSize) {
  if (partSize == 0) throw std::invalid_argument("partSize");
  std::vector<std::span<const T>> parts;
  for (std::size_t start = 0; start < list.size(); start += partSize)
    parts.push_back(std::span(list).subspan(start, std::min(partSize, list.size() - start)));
  return parts;
}

// Returns a random element for which `fits` returns true, or `byDefault` if there is none.
template <class T, class Predicate>
T ChooseIf(Random& random, const std::vector<T>& list, Predicate fits,
           std::type_identity_t<T> byDefault = {}) {
  std::vector<T> fitting;
  std::ranges::copy_if(list, std::back_inserter(fitting), fits);
  return random.Choose(fitting, std::move(byDefault));
}

// --- maps

template <class Map>
typename Map::mapped_type GetSafely(const Map& map, const typename Map::key_type& key,
                                    typename Map::mapped_type byDefault = {}) {
  const auto entry = map.find(key);
  return entry == map.end() ? byDefault : entry->second;
}

// Removes the first occurrence of `value` from the list stored under `key`. Returns true if there was one.
template <class Map, class T>
bool RemoveSafelyFromList(Map& map, const typename Map::key_type& key, const T& value) {
  const auto entry = map.find(key);
  if (entry == map.end()) return false;
  const auto found = std::ranges::find(entry->second, value);
  if (found == entry->second.end()) return false;
  entry->second.erase(found);
  return true;
}

}  // namespace base
