/*
 * Builds the rows of the avatars window from the stored models. CreateRowsData picks the cell
 * builder for the type, and then cuts its list of cells into rows.
 */
#include "features/avatars/rules/avatar_rows.h"

#include "base/collections.h"

namespace avatars {

namespace {
std::vector<AvatarsCellData> CreateBasicCells(AvatarsDataController& store) {
  using enum AvatarsCellData::State;
  const AvatarBasicModel defaultAvatar{{DefaultAvatarId, static_cast<int>(AvatarType::Basic)}};
  std::vector<AvatarsCellData> cells{{.Status = Default, .Model = defaultAvatar}};
  const AvatarBasicModel* current = store.GetCurrentBasicAvatarModel();
  for (const AvatarBasicModel& avatar : store.Data.BasicModels) {
    // This compares addresses, so `current` must point into BasicModels and the loop must not copy
    // the models. If `current` is null, no avatar is in progress. With three avatars, the first
    // unlocked and the second current, the cells are Default, Unlocked, InProgress and Locked.
    const AvatarsCellData::State lockedStatus = &avatar == current ? InProgress : Locked;
    cells.push_back({.Status = avatar.IsUnlocked() ? Unlocked : lockedStatus, .Model = avatar});
  }
  return cells;
}

std::vector<AvatarsCellData> CreateSpecialCells(AvatarsDataController& store) {
  std::vector<AvatarsCellData> cells;
  for (const AvatarModel& avatar : store.Data.SpecialModels)
    cells.push_back({AvatarsCellData::State::Unlocked, {avatar}});
  // Puts the newest avatars first. The sort is stable, so avatars with equal times keep their
  // stored order: times 5, 9, 9 become 9, 9, 5.
  std::ranges::stable_sort(cells, std::greater(),
                           [](const auto& cell) { return cell.Model.ReceivedTimestamp; });
  return cells;
}
}  // namespace

std::vector<AvatarsRowData> CreateRowsData(AvatarsDataController& store, AvatarType type, int countInRow) {
  const auto cells = type == AvatarType::Basic ? CreateBasicCells(store) : CreateSpecialCells(store);
  std::vector<AvatarsRowData> rows;
  // `countInRow` must be positive, because a negative number would become a huge size in this
  // cast.
  for (const auto row : base::SplitList(cells, static_cast<std::size_t>(countInRow)))
    rows.emplace_back(row.begin(), row.end());
  return rows;
}

}  // namespace avatars
