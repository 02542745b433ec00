// Stores downloaded packs with their versions, and reads their contents. Updates are stored separately until
// the next launch, or until the pack's event becomes the current one.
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

enum class VdrTextureType { Standard = 0, ETC = 1 };  // Standard: an image file, ETC: a PVR file

class LiveOpsPackStore {
 public:
  LiveOpsPackStore(engine::Engine& engine, core::IDataProvider& store, core::ApplicationFolders folders);
  engine::Engine& Engine() const { return _engine; }

  // --- files
  static std::string GetResourceName(PackId pack);  // "Banner/7", "LevelsPack/42.vdr"
  base::Path GetResourceFile(PackId pack) const { return _cache.PathOf(GetResourceName(pack)); }
  std::optional<std::string> GetResourceVersion(PackId pack) const;  // std::nullopt if the file is missing
  // Returns true if this version was downloaded, but ApplyUpdates hasn't been called for it yet.
  bool IsUpdateStored(PackId pack, const std::string& version) const;

  // To add a pack, write it to the path that GetDownloadPath returns, then call StoreDownloadedPack. If
  // `isUpdate` is true, the old version stays in use until ApplyUpdates is called.
  base::Path GetDownloadPath(PackId pack, const std::string& version) const;
  bool StoreDownloadedPack(PackId pack, const std::string& version, bool isUpdate);

  void ApplyUpdates() { _cache.ApplyUpdates(); }
  void ApplyUpdates(const std::vector<PackId>& packs);
  void RemoveFromCache(PackId pack) { _cache.Remove(GetResourceName(pack)); }
  // Deletes all packs except those of the current event and of unfinished events.
  void RemoveUnusedPackages(const LiveOpsEventConfig* current, const LiveOpsConfig& config,
                            const std::vector<int>& finishedIds);
  // Moves the packs from the folder used by versions before 3.0.0.
  void MoveCacheFolder() const;

  // --- whole packs: banners, resources and texts
  //
  // LoadResource returns null if the pack is missing or damaged, and throws std::out_of_range for level
  // packs.
  std::shared_ptr<ui::Pack> LoadResource(PackId pack) const;
  // Opens the pack in the background, then calls `callback` with it, or with null and an error. If the file
  // doesn't exist, calls it immediately.
  using AsyncResultHandle = std::function<void(std::shared_ptr<ui::Pack>, const std::string& error)>;
  [[nodiscard]] base::Subscription LoadAssetAsync(PackId pack, std::string assetName,
                                                  AsyncResultHandle callback) const;

  // --- single resources, read without opening the whole pack
  std::optional<base::VDRPackageParser> GetLevelPackParser(PackId pack) const;
  std::optional<base::Bytes> LoadVdrBytes(std::string_view name, PackId pack) const;
  std::string LoadVdrString(std::string_view name, PackId pack) const;  // empty if it is missing
  template <class T>
  std::optional<T> LoadFromLevelPack(PackId pack, std::string_view name) const {
    return core::FromJson<T>(LoadVdrString(name, pack));
  }
  struct SequenceText {
    std::string Text;
    int Segment = 0;  // above 0 if this list of levels is only for one skill group
  };
  std::optional<SequenceText> LoadLevelSequenceText(PackId pack, int segment) const;

  // While a picture is in use, each call returns the same object.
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
