// Which packs of an event have come, and which of them hold what they should. Each is opened once, when it
// is there and the event has become the current one.
#pragma once

#include <array>
#include <functional>
#include <memory>

#include "features/seasons/content/pack_records.h"
#include "features/seasons/rules/stage_based_event.h"
#include "ui/packs/pack.h"

namespace seasons {

// Of the packs that are valid. All of it goes when the event is no longer the current one: whoever shows
// nodes of a pack for longer keeps the pack.
struct EventAssets {
  std::shared_ptr<ui::Pack> BannerPack;  // the resource pack, where the banner is in that
  engine::Template BannerVc;             // for this device
  std::shared_ptr<ui::Pack> ResourcePack;
  std::optional<LiveOpsBundleData> BundleData;
  std::shared_ptr<ui::Pack> LocalizationPack;

  // A record of the resource pack, such as the pages of the tutorial.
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
    std::function<void(LiveOpsResourceType)> OnValidated;  // of every pack, the levels too
  };
  LiveOpsEventPackagesValidationManager(const LiveOpsEventConfig& config,
                                        LiveOpsEventInitializationData& data, Handlers handlers);

  bool IsPackageDownloaded(LiveOpsResourceType type) const { return StateOf(type).IsDownloaded; }
  bool IsPackageValid(LiveOpsResourceType type) const { return StateOf(type).IsValid; }
  bool IsInternalBanner() const { return _isInternalBanner; }
  bool IsPackagesDownloadedAll() const;
  bool IsPackagesValidAll() const;
  bool CanShowBanner() const;
  const EventAssets& Assets() const { return _assets; }

  void SetPackageDownloaded(LiveOpsResourceType type);
  void AllowValidation();
  std::vector<PackId> GetAllowedToUpdatePacks() const;  // those that are not in use yet
  EventAssets UnloadAssets();                           // hands them over; nothing is opened any more

 private:
  struct PackState {
    bool IsDownloaded = false;
    bool IsValid = false;
  };
  const PackState& StateOf(LiveOpsResourceType type) const {
    return _packs.at(static_cast<std::size_t>(type));
  }
  PackState& StateOf(LiveOpsResourceType type) { return _packs.at(static_cast<std::size_t>(type)); }
  void Validate(LiveOpsResourceType type);
  // These answer what is wrong, and keep what is right.
  std::optional<std::string> OpenBanner();
  std::optional<std::string> OpenResources();
  std::optional<std::string> OpenLocalization();
  std::optional<std::string> OpenLevels();
  bool TakeBanner(const std::shared_ptr<ui::Pack>& pack);

  const LiveOpsEventConfig& _config;
  LiveOpsEventInitializationData& _data;
  Handlers _handlers;
  const bool _isInternalBanner = !_config.banner_pack;  // whatever a later configuration says
  std::array<PackState, 4> _packs;
  bool _isValidationAllowed = false;
  EventAssets _assets;
};

}  // namespace seasons
