// Turns the collections of assets/levels into the packs that the game reads.
#pragma once

#include "game/levels/board_storage_provider.h"
#include "tools/make-levels/shelves.h"

namespace pack_levels {

// Regions that several jigsaw boards share are stored once.
class PatternTable {
 public:
  int Add(const std::string& areas);  // its number
  std::string ToJson() const;

 private:
  std::vector<std::string> _patterns;
};

game::StoredBoard ToBoard(const make_levels::Level& level, base::GameMode mode, PatternTable& patterns);

// Throws std::runtime_error that says what cannot be read or written.
void PackLevels(const base::Path& levels, const base::Path& packs);

}  // namespace pack_levels
