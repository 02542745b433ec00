// Chooses one item of a table for each round, in turn. For example, the stories of a book take turns.
//
//   const int story = TurnOf(call, "stories", round, Stories.size(), /*first*/ 0);
#pragma once

#include <cstddef>
#include <string_view>

namespace servers {

struct Call;

// Returns the index of the item for this round. The indices continue from the latest earlier round, or begin
// with `first` if there is none. `count` is the number of items in the table. The result is stored under
// `name`, so that it doesn't change when items are added to the table. New items must be added at the end.
int TurnOf(const Call& call, std::string_view name, int round, std::size_t count, int first);

}  // namespace servers
