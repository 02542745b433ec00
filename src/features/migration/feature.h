// The import from the earlier applications. The game never starts it by itself.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "core/services/binding.h"

namespace migration {

enum class OldApplication { Android, Ios };

struct ImportRequest {
  OldApplication Application;
  base::Path Folder;  // of its files
  std::function<void(const std::optional<std::string>& failure)> OnFinished;
};

// While the start is halted before the awards. `goOn` binds the rest of the game; it is called once, whatever
// becomes of the import.
void Import(core::Binding& project, ImportRequest request, std::function<void()> goOn);

}  // namespace migration
