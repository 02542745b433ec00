// The packs on the disk with their versions, and access to what they hold. A newer version of a pack in use
// waits beside it until the next start, or until its event becomes the current one.
#pragma once

#include <map>
#include <memory>

#include "base/scope.h"
#include "base/vdr/vdr_package_parser.h"
#include "content/packages/package_cache.h"
#include "core/json/json.h"
#include "core/saves/application_folders.h"
#include "engine/draw/shared_picture.h"
#include "features/seasons/wire/config.h"
#include "ui/packs/pack.h"

namespace core {
class IDataProvider;
}

namespace seasons {

enum class VdrTextureType { Standard = 0, ETC = 1 };  // an image file, or a PVR container

class LiveOpsPackStore {
 public:
  LiveOpsPackStore(engine::Engine& engine, core::IDataProvider& store, core::ApplicationFolders folders);
  engine::Engine& Engine() const { return _engine; }

  // --- files
  static std::string GetResourceName(PackId pack);  // "Banner/7", "LevelsPack/42.vdr"
  base::Path GetResourceFile(PackId pack) const { return _cache.PathOf(GetResourceName(pack)); }
  std::optional<std::string> GetResourceVersion(PackId pack) const;  // none when its file is gone

  // A download is written there, and then taken in: for use at once, or as an update for later.
  base::Path DownloadFile(PackId pack, const std::string& version) const;
  bool TakeDownload(PackId pack, const std::string& version, bool isUpdate);

  void ApplyUpdates() { _cache.ApplyUpdates(); }
  void ApplyUpdates(const std::vector<PackId>& packs);
  void RemoveFromCache(PackId pack) { _cache.Remove(GetResourceName(pack)); }
  // All but those of the current event and of the listed ones that have not finished.
  void RemoveUnusedPackages(const LiveOpsEventConfig* current, const LiveOpsConfig& config,
                            const std::vector<int>& finishedIds);
  void MoveCacheFolder() const;  // from where versions before 3.0.0 had it

  // --- banners, resources and texts. None when the pack is missing or damaged; a level pack throws.
  std::shared_ptr<ui::Pack> LoadResource(PackId pack) const;
  // In a later frame: the pack, when it has that asset, or else what is wrong.
  using AsyncResultHandle = std::function<void(std::shared_ptr<ui::Pack>, const std::string& error)>;
  [[nodiscard]] base::Subscription LoadAssetAsync(PackId pack, std::string assetName,
                                                  AsyncResultHandle handle) const;

  // --- single resources, without mounting anything
  std::optional<base::VDRPackageParser> GetLevelPackParser(PackId pack) const;
  std::optional<base::Bytes> LoadVdrBytes(std::string_view name, PackId pack) const;
  std::string LoadVdrString(std::string_view name, PackId pack) const;  // empty when it is missing
  template <class T>
  std::optional<T> LoadFromLevelPack(PackId pack, std::string_view name) const {
    return core::FromJson<T>(LoadVdrString(name, pack));
  }
  struct SequenceText {
    std::string Text;
    int Segment = 0;  // 0 when the one that was asked for has no sequence of its own
  };
  std::optional<SequenceText> LoadSequenceText(PackId pack, int segment) const;

  // The same picture for all who ask while anybody holds it.
  engine::SharedPicture LoadVdrSprite(std::string_view name, PackId pack,
                                      VdrTextureType type = VdrTextureType::Standard);
  engine::SharedPicture LoadLevelPreviewVdrSprite(const std::string& levelId, PackId pack) {
    return LoadVdrSprite("Preview/" + levelId, pack);
  }
  void UnloadResources() { _sprites.clear(); }

 private:
  engine::Engine& _engine;
  core::ApplicationFolders _folders;
  content::PackageCache _cache;
  std::map<std::string, std::weak_ptr<engine::Picture>> _sprites;
  base::Scope _scope;
};

}  // namespace seasons
