// This feature imports the player's data from the earlier Android and iOS applications. The game never starts
// the import by itself.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "core/services/binding.h"

namespace migration {

enum class OldApplication { Android, Ios };

struct ImportRequest {
  OldApplication Application;
  base::Path Folder;  // the folder with the files of the earlier application
  std::function<void(const std::optional<std::string>& failure)> OnFinished;
};

// Continues the start of the game, and stops before the feature with this name. If `until` is empty, the
// start continues to its end.
using GoOn = std::function<void(std::string_view until)>;

// Call this while the start of the game is halted before the awards. When the import has ended, the start is
// continued, even if the import has failed.
void Import(core::Binding& project, ImportRequest request, GoOn goOn);

}  // namespace migration
