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

// Not a shipped one: a request for it would join the download, and wait for the network.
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
  request.OnCached = [isFromDisk] { *isFromDisk = false; };  // it was downloaded
  request.OnSuccess = _scope.Guard(
      [this, source, isFromDisk](const Bundle& bundle) { OnArrived(source, *bundle, *isFromDisk); });
  // A shipped one fails its checksum when the catalogue names a newer picture. One from the cache isn't
  // checked again: a new picture needs a new path.
  request.OnFailed = _scope.Guard(
      [this, source, isShipped] { isShipped ? Fetch(source, false) : Answer(source.Path, nullptr); });
  _content.RequestContent(std::move(request));
}

void PictureLoader::OnArrived(const PictureSource& source, const engine::ContentPackage& bundle,
                              bool isFromDisk) {
  const std::string& path = source.Path;
  if (!_loading.at(path).HasHandlers()) return Answer(path, nullptr);  // nobody waits any more: not decoded
  const std::vector<std::string> names = bundle.Names();
  const engine::SharedPicture picture = names.size() == 1 ? bundle.MakePicture(names[0]) : nullptr;
  if (picture) {
    _loaded[path] = picture;
    return Answer(path, picture);
  }
  _content.InvalidateContent(path);  // else it would fail for ever
  // The disk may have damaged it. One that comes damaged from the server will do so again.
  isFromDisk ? Fetch(source, IsShipped(path)) : Answer(path, nullptr);
}

// The request is gone before anybody hears of it, so that a callback can ask anew.
void PictureLoader::Answer(const std::string& path, const engine::SharedPicture& picture) {
  _loading.extract(path).mapped().Invoke(picture);
}

}  // namespace content
