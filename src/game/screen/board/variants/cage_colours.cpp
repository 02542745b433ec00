#include "game/screen/board/variants/cage_colours.h"

#include <algorithm>
#include <map>
#include <set>

#include "game/core/variants/killer_cages.h"

namespace game {

namespace {
class CageColourer {
 public:
  CageColourer(const LevelConfig& config, const CageColours& colours)
      : _config(config), _colours(colours), _colourOfCage(config.Groups.size()) {}

  // Chooses a colour for this cage, then for its neighbours, their neighbours and so on.
  void ColourCageAndNeighbours(int cage) {
    const std::vector<int> neighbours = GetAdjacentGroupsOfAGroup(_config, cage);
    const int colour = ChooseColour(neighbours);
    _colourOfCage[cage] = colour;
    ++_useCount[colour];
    for (const int neighbour : neighbours) {
      const bool isColoured = _colourOfCage[neighbour] != NoColour;
      if (!isColoured) ColourCageAndNeighbours(neighbour);
    }
  }
  std::vector<int> TakeColours() { return std::move(_colourOfCage); }

 private:
  static constexpr int NoColour = 0;

  int ChooseColour(const std::vector<int>& neighbours) {
    std::set<int> neighbouringColours;
    for (const int neighbour : neighbours) neighbouringColours.insert(_colourOfCage[neighbour]);
    const auto isFree = [&](int colour) { return !neighbouringColours.contains(colour); };
    int leastUsedColour = NoColour;
    for (const int colour : _colours.Primary) {
      const bool isLessUsed = leastUsedColour == NoColour || _useCount[colour] < _useCount[leastUsedColour];
      if (isFree(colour) && isLessUsed) leastUsedColour = colour;
    }
    if (leastUsedColour != NoColour) return leastUsedColour;
    const auto freeSecondaryColour = std::ranges::find_if(_colours.Secondary, isFree);
    return freeSecondaryColour == _colours.Secondary.end() ? _colours.Fallback : *freeSecondaryColour;
  }

  const LevelConfig& _config;
  const CageColours& _colours;
  std::vector<int> _colourOfCage;
  std::map<int, int> _useCount;  // by colour
};
}  // namespace

std::vector<int> PaintGroups(const LevelConfig& config, const CageColours& colours) {
  CageColourer colourer(config, colours);
  if (!config.Groups.empty()) colourer.ColourCageAndNeighbours(0);
  return colourer.TakeColours();
}

}  // namespace game
