// Imports player data from the earlier Android and iOS applications. The game never does this by itself.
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

// Continues starting the game, but stops before the feature `until`. If that is empty, completes the start.
using ContinueStart = std::function<void(std::string_view until)>;

// Call this while the start of the game is halted before the awards. The start is continued when the import
// has ended, even if the import has failed.
void Import(core::Binding& project, ImportRequest request, ContinueStart goOn);

}  // namespace migration
