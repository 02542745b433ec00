// Loads pictures, each of which is stored in its own package (bundle). Callers that request the same picture
// share one download and one copy in memory.
//
//   PictureLoader _pictures{_content};
//   _waiting = _pictures.Request({entry.res + "/thumbnail", entry.crc, catalogue.cdn},
//                                [this](engine::SharedPicture picture) { Show(std::move(picture)); });
//
// ui/controls/picture_holder.h waits for a picture and then shows it.
#pragma once

#include "base/scope.h"
#include "content/cached/vdcs_content_provider.h"
#include "engine/draw/shared_picture.h"

namespace content {

struct PictureSource {
  std::string Path;       // empty if there is no such picture
  std::uint32_t Crc = 0;  // the checksum of the bundle; 0 if it isn't checked
  std::vector<std::string> Cdns;
};

class PictureLoader {
 public:
  struct Settings {
    float TimeOutSeconds = 180;  // for each CDN
    // Contains the bundles that were installed with the game. They are tried before the CDNs.
    base::Path ShippedFolder;
  };
  explicit PictureLoader(VDCSContentProvider& content) : PictureLoader(content, {}) {}
  PictureLoader(VDCSContentProvider& content, Settings settings)
      : _content(content), _settings(std::move(settings)) {}

  // Calls `callback` once, with null if the picture isn't available. This may happen before the function
  // returns. Destroy the returned subscription to prevent the call. The download continues anyway.
  [[nodiscard]] base::Subscription Request(const PictureSource& source, engine::PictureCallback callback);
  void Prefetch(const PictureSource& source);  // only downloads the picture into the cache

  bool IsLoaded(const std::string& path) const;

 private:
  using PictureSignal = base::Signal<engine::SharedPicture>;
  enum class Origin { ShippedFolder, Cdn };

  BundleRequest MakeBundleRequest(const PictureSource& source) const;
  bool IsShipped(const std::string& path) const;
  void Load(const PictureSource& source);
  void LoadFrom(Origin origin, const PictureSource& source);
  void OnBundleLoaded(const PictureSource& source, const engine::ContentPackage& bundle, bool wasDownloaded);
  void Finish(const std::string& path, const engine::SharedPicture& picture);

  VDCSContentProvider& _content;
  Settings _settings;
  std::map<std::string, std::weak_ptr<engine::Picture>> _loadedPictures;
  std::map<std::string, PictureSignal> _pendingPictures;
  base::Scope _scope;
};

}  // namespace content
