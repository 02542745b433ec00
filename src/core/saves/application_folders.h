// The folders in which the game stores its files: "save" for the player's data, and "VardimontData" for
// downloads.
#pragma once

#include "base/files.h"

namespace core {

class ApplicationFolders {
 public:
  explicit ApplicationFolders(const base::Path& persistentDirectory)
      : _persistent((persistentDirectory / "").parent_path()) {}

  base::Path PersistentDirectory() const { return _persistent; }
  base::Path SaveDirectory() const { return _persistent / "save"; }
  base::Path OpsSaveDirectory() const { return _persistent / "save/ops"; }
  base::Path AssetsDirectory() const { return _persistent.parent_path() / "VardimontData"; }
  base::Path GameResources() const { return AssetsDirectory() / "resources/game"; }
  base::Path OpsResources() const { return AssetsDirectory() / "resources/ops"; }

 private:
  base::Path _persistent;
};

}  // namespace core
