#include "game/screen/board/variants/cage_colours.h"

#include <algorithm>
#include <map>

#include "game/core/variants/killer_cages.h"

namespace game {

namespace {
class Painter {
 public:
  Painter(const LevelConfig& config, const CageColours& colours)
      : _config(config), _colours(colours), _painted(config.Groups.size()) {}

  // The cage and, from neighbour to neighbour, all that can be reached from it.
  void Paint(std::size_t group) {
    const std::vector<int> neighbours = GetAdjacentGroupsOfAGroup(_config, static_cast<int>(group));
    _painted[group] = Choose(neighbours);
    ++_used[_painted[group]];
    for (const int neighbour : neighbours)
      if (_painted[static_cast<std::size_t>(neighbour)] == 0) Paint(static_cast<std::size_t>(neighbour));
  }
  std::vector<int> Take() { return std::move(_painted); }

 private:
  int Choose(const std::vector<int>& neighbours) {
    const auto isFree = [&](int colour) {
      return std::ranges::none_of(
          neighbours, [&](int group) { return _painted[static_cast<std::size_t>(group)] == colour; });
    };
    int chosen = 0;
    for (const int colour : _colours.Primary)
      if (isFree(colour) && (chosen == 0 || _used[colour] < _used[chosen])) chosen = colour;
    if (chosen != 0) return chosen;
    const auto second = std::ranges::find_if(_colours.Secondary, isFree);
    return second == _colours.Secondary.end() ? _colours.Fallback : *second;
  }

  const LevelConfig& _config;
  const CageColours& _colours;
  std::vector<int> _painted;
  std::map<int, int> _used;
};
}  // namespace

std::vector<int> PaintGroups(const LevelConfig& config, const CageColours& colours) {
  Painter painter(config, colours);
  if (!config.Groups.empty()) painter.Paint(0);
  return painter.Take();
}

}  // namespace game
