// Each type of avatar has its own controller, which owns the catalogue, loads pictures and records new
// avatars.
#pragma once

#include "features/avatars/sync/avatars_catalog_controller.h"
#include "features/avatars/sync/avatars_user_profile_controller.h"

namespace ui {
class LocalizationController;
}

namespace avatars {

class AvatarsControllerBase {
 public:
  struct Services {
    AvatarsCatalogControllerBase::Services catalog;
    AvatarsUserProfileController& profile;
    content::PictureLoader& pictures;
  };
  explicit AvatarsControllerBase(const Services& services)
      : _store(services.catalog.store), _profile(services.profile), _pictures(services.pictures) {}
  virtual ~AvatarsControllerBase() = default;

  virtual AvatarsCatalogControllerBase& CatalogController() = 0;
  void CacheAvatars(std::span<const AvatarId> ids);  // preloads their pictures
  // Loads the picture and calls `callback` once, with null if it isn't available. Once the subscription has
  // ended, `callback` is no longer called.
  [[nodiscard]] base::Subscription GetAvatar(AvatarId id, engine::PictureCallback callback);
  // Adds an avatar to the player's data, which the caller must save. Returns std::nullopt if nothing has
  // changed.
  virtual std::optional<AvatarModel> ClaimAvatarInternal(const ClaimAvatarModel& /*claim*/) {
    return std::nullopt;
  }

 protected:
  void SaveAndPost(std::span<const AvatarModel> changed);

  AvatarsDataController& _store;

 private:
  // Stores which avatars this device needs. Returns those that aren't in the catalogue yet.
  std::vector<AvatarId> AddRequestedIds(std::span<const AvatarId> ids);

  AvatarsUserProfileController& _profile;
  content::PictureLoader& _pictures;
};

class AvatarsBasicController final : public AvatarsControllerBase {
 public:
  AvatarsBasicController(const Services& services, std::span<const std::uint8_t> defaultCatalog);

  AvatarsBasicCatalogController& CatalogController() override { return _catalog; }
  std::optional<AvatarModel> ClaimAvatarInternal(const ClaimAvatarModel& claim) override;
  std::vector<BasicAvatarInfo> GetInfo() const;  // with the costs from the catalogue
  void AddProgress(RuleAmounts progress);
  void MigrateAvatars(std::span<const AvatarBasicMigrationModel> oldRecords);
  void PreloadAvatars(std::uint32_t maxLockedCount);

 private:
  bool IsListOutdated() const;
  void ApplyCatalog();

  AvatarsBasicCatalogController _catalog;
  base::Scope _scope;
};

class AvatarsGeneralController final : public AvatarsControllerBase {
 public:
  explicit AvatarsGeneralController(const Services& services);
  AvatarsGeneralCatalogController& CatalogController() override { return _catalog; }

 private:
  AvatarsGeneralCatalogController _catalog;
};

class AvatarsSpecialController final : public AvatarsControllerBase {
 public:
  AvatarsSpecialController(const Services& services, ui::LocalizationController& localization);

  AvatarsSpecialCatalogController& CatalogController() override { return _catalog; }
  std::optional<AvatarModel> ClaimAvatarInternal(const ClaimAvatarModel& claim) override;
  void ClaimAvatars(std::span<const AvatarId> ids, std::string_view source);
  bool HasCollectedSpecialAvatars() const;  // only counts avatars in the catalogue

 private:
  AvatarsSpecialCatalogController _catalog;
  base::Scope _scope;
};

}  // namespace avatars
