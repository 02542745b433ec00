// Converts the level files in the folder LEVELS to the files that the game reads, and writes these to the
// folder PACKS. The build runs this program.
#include <cstdio>
#include <exception>

#include "tools/pack-levels/level_packer.h"

int main(int argumentCount, char** arguments) {
  if (argumentCount != 3) {
    std::fputs("Usage: pack-levels LEVELS PACKS\n", stderr);
    return 2;
  }
  try {
    const char *levelsFolder = arguments[1], *packsFolder = arguments[2];
    pack_levels::PackLevels(levelsFolder, packsFolder);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
