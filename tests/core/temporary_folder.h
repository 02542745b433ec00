// An empty temporary folder for a test. The destructor deletes it.
#pragma once

#include <cstdlib>
#include <string>

#include "base/files.h"

namespace core {

struct TemporaryFolder {
  TemporaryFolder() {
    std::string name = (std::filesystem::temp_directory_path() / "core-XXXXXX").string();
    if (mkdtemp(name.data())) path = name;
  }
  ~TemporaryFolder() {
    std::error_code error;
    std::filesystem::remove_all(path, error);
  }
  base::Path path;
};

}  // namespace core
