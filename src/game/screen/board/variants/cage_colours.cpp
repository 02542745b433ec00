#include "game/screen/board/variants/cage_colours.h"

#include <algorithm>
#include <map>

#include "game/core/variants/killer_cages.h"

namespace game {

namespace {
class Painter {
 public:
  Painter(const LevelConfig& config, const CageColours& colours)
      : _config(config), _colours(colours), _colourOfGroup(config.Groups.size()) {}

  // Chooses a colour for this cage, then for its neighbours, their neighbours and so on.
  void Paint(std::size_t group) {
    const std::vector<int> neighbours = GetAdjacentGroupsOfAGroup(_config, static_cast<int>(group));
    _colourOfGroup[group] = Choose(neighbours);
    ++_useCount[_colourOfGroup[group]];
    for (const int neighbour : neighbours)
      if (_colourOfGroup[static_cast<std::size_t>(neighbour)] == 0)
        Paint(static_cast<std::size_t>(neighbour));
  }
  std::vector<int> TakeColours() { return std::move(_colourOfGroup); }

 private:
  int Choose(const std::vector<int>& neighbours) {
    const auto isFree = [&](int colour) {
      return std::ranges::none_of(
          neighbours, [&](int group) { return _colourOfGroup[static_cast<std::size_t>(group)] == colour; });
    };
    int chosen = 0;
    for (const int colour : _colours.Primary)
      if (isFree(colour) && (chosen == 0 || _useCount[colour] < _useCount[chosen])) chosen = colour;
    if (chosen != 0) return chosen;
    const auto secondary = std::ranges::find_if(_colours.Secondary, isFree);
    return secondary == _colours.Secondary.end() ? _colours.Fallback : *secondary;
  }

  const LevelConfig& _config;
  const CageColours& _colours;
  std::vector<int> _colourOfGroup;
  std::map<int, int> _useCount;
};
}  // namespace

std::vector<int> PaintGroups(const LevelConfig& config, const CageColours& colours) {
  Painter painter(config, colours);
  if (!config.Groups.empty()) painter.Paint(0);
  return painter.TakeColours();
}

}  // namespace game
