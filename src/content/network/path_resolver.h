// Builds the full path or file URL of a file that the game has saved or that was installed with the game.
#pragma once

#include <exception>
#include <functional>
#include <stdexcept>
#include <string>

#include "engine/web/web.h"

namespace content {

enum class DownloadSource {
  LocalData = 0,
  LocalDataEngineWebRequest = 1,
  StreamingAssetDataWebRequest = 2,
  StreamingAssetData = 3,
  WebData = 4
};

class PathResolver {
 public:
  PathResolver(const base::Path& persistentFolder, const base::Path& shippedFolder)
      : _persistent(persistentFolder.string()), _shipped(shippedFolder.string()) {}

  // Throws std::out_of_range for WebData, because data from the web has no local path.
  std::string GetPath(const std::string& url, DownloadSource source) const {
    switch (source) {
      case DownloadSource::LocalData:
        return _persistent + "/" + url;
      case DownloadSource::LocalDataEngineWebRequest:
        return "file:///" + _persistent + "/" + url;
      case DownloadSource::StreamingAssetDataWebRequest:
      case DownloadSource::StreamingAssetData:
        return _shipped + "/" + url;
      default:
        throw std::out_of_range("source");
    }
  }

 private:
  std::string _persistent;
  std::string _shipped;
};

template <class T>
struct DownloadTask {
  std::string url;
  T uid{};
  int priority = 0;
  bool needToSave = false;
  std::function<void(const T& uid)> onStartDownload;
  std::function<void(const T& uid, float progress)> onProgress;
  std::function<void(const T& uid, const engine::WebResponse&)> onDownload;
  std::function<void(const T& uid, const std::string& error)> onError;
  int timeOut = 0;  // in seconds
};

}  // namespace content
