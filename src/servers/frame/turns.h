// Picks the items of a table in turn, one for each round of an event. For example, each round of the Story
// Book event uses the next story.
//
//   const int story = ChooseInTurn(call, "stories", round, Stories.size(), /*firstItem*/ 0);
#pragma once

#include <cstddef>
#include <string_view>

namespace servers {

struct Call;

// Returns the index of this round's item in a table with `count` items. Continues from the item of the latest
// earlier round, or begins with `firstItem` if there is none. The result is stored under `name`, so it stays
// the same when new items are added at the end of the table.
int ChooseInTurn(const Call& call, std::string_view name, int round, std::size_t count, int firstItem);

}  // namespace servers
