#include "game/screen/board/variants/cage_colours.h"

#include <algorithm>
#include <map>

#include "game/core/variants/killer_cages.h"

namespace game {

namespace {
class CageColourer {
 public:
  CageColourer(const LevelConfig& config, const CageColours& colours)
      : _config(config), _colours(colours), _colourOfGroup(config.Groups.size()) {}

  // Chooses a colour for this cage, then for its neighbours, their neighbours and so on.
  void ColourCageAndNeighbours(std::size_t cage) {
    const std::vector<int> neighbours = GetAdjacentGroupsOfAGroup(_config, static_cast<int>(cage));
    _colourOfGroup[cage] = ChooseColour(neighbours);
    ++_useCount[_colourOfGroup[cage]];
    for (const int neighbour : neighbours)
      if (_colourOfGroup[static_cast<std::size_t>(neighbour)] == 0)
        ColourCageAndNeighbours(static_cast<std::size_t>(neighbour));
  }
  std::vector<int> TakeColours() { return std::move(_colourOfGroup); }

 private:
  int ChooseColour(const std::vector<int>& neighbours) {
    const auto isFree = [&](int colour) {
      return std::ranges::none_of(
          neighbours, [&](int cage) { return _colourOfGroup[static_cast<std::size_t>(cage)] == colour; });
    };
    int leastUsedColour = 0;
    for (const int colour : _colours.Primary)
      if (isFree(colour) && (leastUsedColour == 0 || _useCount[colour] < _useCount[leastUsedColour]))
        leastUsedColour = colour;
    if (leastUsedColour != 0) return leastUsedColour;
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
  CageColourer painter(config, colours);
  if (!config.Groups.empty()) painter.ColourCageAndNeighbours(0);
  return painter.TakeColours();
}

}  // namespace game
