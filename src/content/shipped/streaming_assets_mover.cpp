/*
 * Copies shipped files by downloading each one into memory and then writing it to the disk in a
 * background task. CopyAllFiles deletes unwanted copies first, if asked to, and then starts all
 * requests. The outcomes meet in one shared counter, and the callback runs when it reaches zero.
 */
#include "content/shipped/streaming_assets_mover.h"

#include <algorithm>

#include "base/runtime.h"
#include "engine/engine.h"

namespace content {

// `files` is kept as a reference, so it must outlive this object.
StreamingAssetsMover::StreamingAssetsMover(engine::Engine& engine, const IFilesPathProvider& files,
                                           Paths paths)
    : _files(files),
      _paths(std::move(paths)),
      _resolver(engine.Settings().dataFolder, engine.Settings().assetsFolder),
      _tasks(engine),
      _requests(engine) {}

void StreamingAssetsMover::CopyAllFiles(bool deleteOld, std::function<void()> onAllFilesExist) {
  std::vector<std::string> names = _files.GetAllFileNames();
  std::erase(names, "");
  // This lambda is copied into the callbacks of each file. The shared pointer makes all copies
  // lower the same number: with three names it goes from 3 to 0, and the third call reports
  // completion.
  const auto countFile = [remainingFiles = std::make_shared<std::size_t>(names.size()),
                          onAllFilesExist = std::move(onAllFilesExist)] {
    if (--*remainingFiles == 0 && onAllFilesExist) onAllFilesExist();
  };
  if (deleteOld) DeleteFilesExcept(names);
  // Also copy files that already exist, because an update may have changed them.
  for (const std::string& name : names) {
    const base::Path file = _paths.GetCopyPath(name);
    const auto writeAsset = [this, file, countFile](const engine::WebResponse& asset) {
      Write(file, asset.body, countFile);
    };
    const auto keepExistingFile = [file, countFile](const auto&) {
      if (base::FileExists(file)) countFile();
    };
    _requests.Download(
        _resolver.GetPath(_paths.GetShippedPath(name), DownloadSource::StreamingAssetDataWebRequest),
        {.OnError = keepExistingFile, .OnComplete = writeAsset});
  }
}

void StreamingAssetsMover::Write(const base::Path& file, base::Bytes bytes, std::function<void()> onWritten) {
  // Captures its own path and bytes, so that the background task doesn't depend on members. If the
  // folder can't be created, no write is attempted.
  const auto write = [file, bytes = std::move(bytes)] {
    return base::MakeFolder(file.parent_path()) && base::WriteFileSafely(file, bytes);
  };
  _tasks.RunInBackground(write, [file, onWritten = std::move(onWritten)](bool isWritten) {
    if (isWritten) return onWritten();
    base::LogError("StreamingAssetsMover", "cannot write " + file.string());
  });
}

void StreamingAssetsMover::DeleteFilesExcept(const std::vector<std::string>& names) const {
  // With an error code, a folder that doesn't exist yet yields no entries instead of an exception.
  std::error_code error;
  for (const auto& entry :
       std::filesystem::directory_iterator(_paths.Directory / _files.FolderName(), error)) {
    // Paths are compared as text, not by looking at the disk. GetCopyPath must therefore build
    // them from the same Directory and FolderName(), or wanted copies are deleted too.
    const auto isCopy = [&](const std::string& name) { return _paths.GetCopyPath(name) == entry.path(); };
    if (entry.is_regular_file(error) && std::ranges::none_of(names, isCopy)) base::DeleteFile(entry.path());
  }
}

}  // namespace content
