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

using GoOn = std::function<void(std::string_view until)>;  // binds what precedes a feature; empty: all

// While the start is halted before the awards. Whatever becomes of the import, the start goes on to its end.
void Import(core::Binding& project, ImportRequest request, GoOn goOn);

}  // namespace migration
