#include "content/cached/picture_loader.h"

#include "engine/content/assets.h"
#include "engine/draw/picture.h"

namespace content {

base::Subscription PictureLoader::Request(const PictureSource& source, engine::PictureCallback callback) {
  if (source.Path.empty() || IsLoaded(source.Path)) {
    callback(source.Path.empty() ? nullptr : _loaded[source.Path].lock());
    return {};
  }
  const auto [waiting, isFirst] = _loading.try_emplace(source.Path);
  base::Subscription subscription = waiting->second.Subscribe(base::Guarded(std::move(callback)));
  if (isFirst) Fetch(source, IsShipped(source.Path));
  return subscription;
}

// Pictures that were installed with the game aren't downloaded in advance. Otherwise, a request for one would
// join the download and wait for the network.
void PictureLoader::Prefetch(const PictureSource& source) {
  const std::string& path = source.Path;
  if (path.empty() || _loading.contains(path) || _content.ContentCached(path) || IsShipped(path)) return;
  _content.RequestContent(FromCdns(source));
}

bool PictureLoader::IsShipped(const std::string& path) const {
  const auto file = base::InsideFolder(_settings.ShippedFolder, path);
  return !_settings.ShippedFolder.empty() && file && base::FileExists(*file);
}

bool PictureLoader::IsLoaded(const std::string& path) const {
  const auto loaded = _loaded.find(path);
  return loaded != _loaded.end() && !loaded->second.expired();
}

VDCSContentRequest PictureLoader::FromCdns(const PictureSource& source) const {
  return {.Path = source.Path,
          .Crc = source.Crc,
          .Cdns = source.Cdns,
          .TimeOutSeconds = _settings.TimeOutSeconds};
}

void PictureLoader::Fetch(const PictureSource& source, bool isShipped) {
  VDCSContentRequest request = FromCdns(source);
  if (isShipped) {
    request.Cdns = {(_settings.ShippedFolder / "").string()};
    request.InternetCheck = false;
    request.AllowsLocalFile = true;
  }
  const auto isFromDisk = std::make_shared<bool>(true);
  request.OnCached = [isFromDisk] { *isFromDisk = false; };  // only called after a download
  request.OnSuccess = _scope.Guard(
      [this, source, isFromDisk](const Bundle& bundle) { OnArrived(source, *bundle, *isFromDisk); });
  // A picture that was installed with the game fails its checksum if the catalogue contains a newer one. That
  // one is then downloaded. A cached picture isn't checked again, so a new picture needs a new path.
  request.OnFailed = _scope.Guard(
      [this, source, isShipped] { isShipped ? Fetch(source, false) : Finish(source.Path, nullptr); });
  _content.RequestContent(std::move(request));
}

void PictureLoader::OnArrived(const PictureSource& source, const engine::ContentPackage& bundle,
                              bool isFromDisk) {
  const std::string& path = source.Path;
  // No one is waiting any more, so the picture isn't decoded.
  if (!_loading.at(path).HasHandlers()) return Finish(path, nullptr);
  const std::vector<std::string> names = bundle.Names();
  const engine::SharedPicture picture = names.size() == 1 ? bundle.MakePicture(names[0]) : nullptr;
  if (picture) {
    _loaded[path] = picture;
    return Finish(path, picture);
  }
  _content.InvalidateContent(path);  // otherwise, it would fail each time
  // If the file came from the disk, it may have been damaged there, so load it again. If it came from a
  // server, it would be damaged again.
  isFromDisk ? Fetch(source, IsShipped(path)) : Finish(path, nullptr);
}

// Removes the entry before it calls the callbacks, so that they can request the picture again.
void PictureLoader::Finish(const std::string& path, const engine::SharedPicture& picture) {
  _loading.extract(path).mapped().Invoke(picture);
}

}  // namespace content
