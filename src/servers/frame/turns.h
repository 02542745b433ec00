// Uses the items of a table in turn, one for each round of an event, such as the stories of the Story Book
// event.
//
//   const int story = ChooseInTurn(call, "stories", round, Stories.size(), /*firstItem*/ 0);
#pragma once

#include <cstddef>
#include <string_view>

namespace servers {

struct Call;

// Returns the index of this round's item. The first round that is requested gets `firstItem`, and each later
// round gets the next one. The choice is stored under `name`, so it stays the same when items are added at
// the end of the table.
int ChooseInTurn(const Call& call, std::string_view name, int round, std::size_t count, int firstItem);

}  // namespace servers
