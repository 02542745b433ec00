// Things that take turns from round to round, such as the stories of a book.
//
//   const int story = TurnOf(call, "stories", round, Stories.size(), /*first*/ 0);
#pragma once

#include <cstddef>
#include <string_view>

namespace servers {

struct Call;

// The place in a table of `count` things of the one that this round brings: after that of the latest round
// before it, and `first` when there was none. It is noted under `name`, so what has begun stays when others
// join the table, which they do at its end.
int TurnOf(const Call& call, std::string_view name, int round, std::size_t count, int first);

}  // namespace servers
