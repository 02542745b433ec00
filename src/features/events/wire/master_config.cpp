/*
 * Compares event lists without regard to order and looks up packages by type. Both IsEquals
 * overloads pair items by id through MatchById; the list version then applies the event version to
 * each pair. Success and Errors take no part.
 */
#include "features/events/wire/master_config.h"

#include <algorithm>
#include <functional>

namespace events {

namespace {
// Compares two lists, but ignores the order of their items. Items are matched by their ids.
template <class Item, class Id, class Equal>
bool MatchById(const std::vector<Item>& first, const std::vector<Item>& second, Id id, Equal equal) {
  // Checking in one direction is enough because the sizes are equal, provided that ids are unique
  // within each list.
  return first.size() == second.size() && std::ranges::all_of(first, [&](const Item& item) {
           const auto counterpart = std::ranges::find(second, std::invoke(id, item), id);
           return counterpart != second.end() && equal(item, *counterpart);
         });
}
}  // namespace

bool IsEquals(const MasterConfigEvent& first, const MasterConfigEvent& second) {
  return first.Meta == second.Meta && first.SpecificConfigData == second.SpecificConfigData &&
         MatchById(first.Packages, second.Packages, &MasterConfigEventPackage::PackageId, std::equal_to()) &&
         MatchById(first.Awards, second.Awards, &MasterConfigEventAward::AwardId, std::equal_to());
}

bool IsEquals(const MasterConfig& first, const MasterConfig& second) {
  const auto idOf = [](const MasterConfigEvent& event) { return event.Meta ? event.Meta->EventId : 0; };
  return MatchById(first.Content, second.Content, idOf, [](const auto& firstEvent, const auto& secondEvent) {
    // An event without Meta has id 0 and never matches here, so a list that contains one isn't
    // equal even to its own copy.
    return firstEvent.Meta && IsEquals(firstEvent, secondEvent);
  });
}

int GetPackageIndex(std::span<const MasterConfigEventPackage> packages, EventPackageType type) {
  const MasterConfigEventPackage* found = GetPackage(packages, type);
  // The pointer refers into the span itself, so subtracting its start gives the index.
  return found ? static_cast<int>(found - packages.data()) : -1;
}

const MasterConfigEventPackage* GetPackage(std::span<const MasterConfigEventPackage> packages,
                                           EventPackageType type) {
  const auto found = std::ranges::find(packages, type, &MasterConfigEventPackage::PackageType);
  return found == packages.end() ? nullptr : &*found;
}

}  // namespace events
