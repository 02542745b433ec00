// Copies files that come with the game into a folder of its resources, in the background. At every start a
// copy that an update has outdated is replaced; while the disk has no room, it stays as it was.
//
//   _mover(engine, *this, {.Directory = folder, .Local = …, .Asset = …});
//   _mover.CopyAllFiles(/*deleteOld*/ false);
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "content/network/path_resolver.h"
#include "content/shipped/asset_request_provider.h"

namespace content {

class IFilesPathProvider {
 public:
  virtual ~IFilesPathProvider() = default;
  virtual std::vector<std::string> GetAllFileNames() const = 0;
  virtual std::string FolderName() const = 0;  // in the directory of the copies
};

class StreamingAssetsMover {
 public:
  struct Paths {
    base::Path Directory;
    std::function<base::Path(const std::string& name)> Local;
    std::function<std::string(const std::string& name)> Asset;  // below the shipped assets
  };
  StreamingAssetsMover(engine::Engine& engine, const IFilesPathProvider& files, Paths paths);

  // `deleteOld`: all other files of the provider's folder go. `onComplete` comes only if every file is there.
  void CopyAllFiles(bool deleteOld, std::function<void()> onComplete = {});

 private:
  void Write(const base::Path& file, base::Bytes bytes);
  void CountMoved();
  void DeleteAllBut(const std::vector<std::string>& names) const;

  const IFilesPathProvider& _files;
  Paths _paths;
  PathResolver _resolver;
  std::size_t _left = 0;
  std::function<void()> _onComplete;
  core::Tasks _tasks;
  AssetRequestProvider _requests;
};

}  // namespace content
