#include "content/cached/picture_loader.h"

#include "engine/content/assets.h"
#include "engine/content/content_package.h"
#include "engine/draw/picture.h"

namespace content {

base::Subscription PictureLoader::Request(const PictureSource& source, engine::PictureCallback callback) {
  if (source.Path.empty()) {
    callback(nullptr);
    return {};
  }
  if (IsLoaded(source.Path)) {
    callback(_loadedPictures[source.Path].lock());
    return {};
  }
  const auto [pendingPicture, isFirstRequest] = _pendingPictures.try_emplace(source.Path);
  base::Subscription subscription =
      pendingPicture->second.Subscribe(base::CatchExceptions(std::move(callback)));
  if (isFirstRequest) Load(source);
  return subscription;
}

// Downloads a picture into the cache before it is needed. Skips pictures that were installed with the game,
// because they are available immediately.
void PictureLoader::Prefetch(const PictureSource& source) {
  const std::string& path = source.Path;
  if (path.empty() || _pendingPictures.contains(path) || _content.ContentCached(path) || IsShipped(path))
    return;
  _content.RequestContent(MakeBundleRequest(source));
}

bool PictureLoader::IsShipped(const std::string& path) const {
  const auto file = base::JoinPathSafely(_settings.ShippedFolder, path);
  return !_settings.ShippedFolder.empty() && file && base::FileExists(*file);
}

bool PictureLoader::IsLoaded(const std::string& path) const {
  const auto picture = _loadedPictures.find(path);
  return picture != _loadedPictures.end() && !picture->second.expired();
}

BundleRequest PictureLoader::MakeBundleRequest(const PictureSource& source) const {
  return {.Path = source.Path,
          .Crc = source.Crc,
          .Cdns = source.Cdns,
          .TimeOutSeconds = _settings.TimeOutSeconds};
}

void PictureLoader::Load(const PictureSource& source) {
  LoadFrom(IsShipped(source.Path) ? Origin::ShippedFolder : Origin::Cdn, source);
}

void PictureLoader::LoadFrom(Origin origin, const PictureSource& source) {
  BundleRequest request = MakeBundleRequest(source);
  const bool isShipped = origin == Origin::ShippedFolder;
  if (isShipped) {
    request.Cdns = {(_settings.ShippedFolder / "").string()};
    request.InternetCheck = false;
    request.AllowsLocalFile = true;
  }
  // If the picture has changed since this version of the game was released, the installed file has the wrong
  // checksum. In this case, download the new picture. Cached pictures aren't checked again, so players who
  // have already seen the old picture keep it, unless the new one has another path.
  const auto onFailed = [this, source, isShipped] {
    isShipped ? LoadFrom(Origin::Cdn, source) : Finish(source.Path, nullptr);
  };
  const auto wasDownloaded = std::make_shared<bool>(false);
  request.OnCached = [wasDownloaded] { *wasDownloaded = true; };  // only called for downloads
  request.OnSuccess = _scope.WhileAlive([this, source, wasDownloaded](const Bundle& bundle) {
    OnBundleLoaded(source, *bundle, *wasDownloaded);
  });
  request.OnFailed = _scope.WhileAlive(onFailed);
  _content.RequestContent(std::move(request));
}

void PictureLoader::OnBundleLoaded(const PictureSource& source, const engine::ContentPackage& bundle,
                                   bool wasDownloaded) {
  const std::string& path = source.Path;
  // If no one is waiting for the picture any more, don't decode it.
  const bool isStillNeeded = _pendingPictures.at(path).HasHandlers();
  if (!isStillNeeded) return Finish(path, nullptr);
  const std::vector<std::string> names = bundle.Names();
  const engine::SharedPicture picture = names.size() == 1 ? bundle.MakePicture(names[0]) : nullptr;
  if (picture) {
    _loadedPictures[path] = picture;
    return Finish(path, picture);
  }
  // Delete the damaged file from the cache, so that later requests don't fail, too.
  _content.InvalidateContent(path);
  // If the file has just been downloaded, give up, because another download would return the same file.
  // Otherwise, only the cached copy was damaged, so load the file again.
  if (wasDownloaded)
    Finish(path, nullptr);
  else
    Load(source);
}

// Removes the picture from the list first, so that the callbacks can request it again.
void PictureLoader::Finish(const std::string& path, const engine::SharedPicture& picture) {
  _pendingPictures.extract(path).mapped().Invoke(picture);
}

}  // namespace content
