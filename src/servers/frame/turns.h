// Chooses items from a table in turn, one for each round of an event. For example, each round of the Story
// Book has the next story.
//
//   const int story = ChooseInTurn(call, "stories", round, Stories.size(), /*firstItem*/ 0);
#pragma once

#include <cstddef>
#include <string_view>

namespace servers {

struct Call;

// Returns the index of the item for this round. Indices continue from the latest earlier round, or begin with
// `firstItem` if there is none. `count` is the number of items in the table. The result is stored under
// `name`, so it stays the same when new items are added at the end of the table.
int ChooseInTurn(const Call& call, std::string_view name, int round, std::size_t count, int firstItem);

}  // namespace servers
