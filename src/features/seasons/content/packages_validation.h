// Checks the packs of an event, and provides their contents. Each pack is checked once, as soon as it has
// been downloaded and its event is the current one.
#pragma once

#include <array>
#include <functional>
#include <memory>

#include "features/seasons/content/pack_records.h"
#include "features/seasons/rules/stage_based_event.h"
#include "ui/packs/pack.h"

namespace seasons {

// The contents of an event's valid packs. Code that shows a pack's nodes after the end of the event must keep
// its own reference to the ui::Pack.
struct EventAssets {
  std::shared_ptr<ui::Pack> BannerPack;  // same as ResourcePack if that contains the banner
  engine::Template BannerVc;             // the banner's layout for this device
  std::shared_ptr<ui::Pack> ResourcePack;
  std::optional<LiveOpsBundleData> BundleData;
  std::shared_ptr<ui::Pack> LocalizationPack;

  // Reads a record from the resource pack, for example the pages of the tutorial.
  template <class T>
  std::optional<T> Load() const {
    return ResourcePack ? ResourcePack->FirstRecord<T>() : std::nullopt;
  }
};

class LiveOpsEventPackagesValidationManager {
 public:
  struct Handlers {
    std::function<LevelPackCheck()> ValidateLevels;
    std::function<void(const LiveOpsSequence&)> OnLevelsValidated;
    // Called for each valid pack, including the level pack.
    std::function<void(LiveOpsResourceType)> OnValidated;
  };
  LiveOpsEventPackagesValidationManager(const LiveOpsEventConfig& config,
                                        LiveOpsEventInitializationData& services, Handlers handlers);

  bool IsPackageDownloaded(LiveOpsResourceType type) const { return GetPackState(type).IsDownloaded; }
  bool IsPackageValid(LiveOpsResourceType type) const { return GetPackState(type).IsValid; }
  bool IsInternalBanner() const { return _isInternalBanner; }
  bool IsPackagesDownloadedAll() const;
  bool IsPackagesValidAll() const;
  bool CanShowBanner() const;
  const EventAssets& Assets() const { return _assets; }

  void SetPackageDownloaded(LiveOpsResourceType type);
  void AllowValidation();
  std::vector<PackId> GetAllowedToUpdatePacks() const;  // packs that are not in use yet
  // Moves the assets out of this object, and stops the validation of further packs.
  EventAssets UnloadAssets();

 private:
  struct PackState {
    bool IsDownloaded = false;
    bool IsValid = false;
  };
  const PackState& GetPackState(LiveOpsResourceType type) const {
    return _packs.at(static_cast<std::size_t>(type));
  }
  PackState& GetPackState(LiveOpsResourceType type) { return _packs.at(static_cast<std::size_t>(type)); }
  void Validate(LiveOpsResourceType type);
  // These functions open and check a pack.
  using Error = std::optional<std::string>;  // std::nullopt if the pack is valid
  Error LoadPack(LiveOpsResourceType type);
  Error LoadBanner();
  Error LoadResources();
  Error LoadLocalization();
  Error LoadLevels();
  bool TrySetBanner(const std::shared_ptr<ui::Pack>& pack);

  const LiveOpsEventConfig& _config;
  LiveOpsEventInitializationData& _services;
  Handlers _handlers;
  // Whether the resource pack contains the banner.
  const bool _isInternalBanner = !_config.banner_pack;
  std::array<PackState, 4> _packs;
  bool _isValidationAllowed = false;
  EventAssets _assets;
};

}  // namespace seasons
