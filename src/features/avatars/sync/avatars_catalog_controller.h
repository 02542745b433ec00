// Loads, updates and checks the catalogue of one type of avatar. Pointers to entries are valid until the next
// response.
#pragma once

#include "content/cached/picture_loader.h"
#include "content/profile/catalogue_updater.h"
#include "features/avatars/rules/avatars_file.h"
#include "features/avatars/wire/catalogues.h"

namespace avatars {

class AvatarsBackendController;
class AvatarsDataController;

class AvatarsCatalogControllerBase {
 public:
  struct Services {
    AvatarsBackendController& backend;
    AvatarsDataController& store;
    base::Path catalogueFolder;
  };
  AvatarsCatalogControllerBase(Services services, AvatarType type);
  virtual ~AvatarsCatalogControllerBase() = default;

  // Loads the catalogue from its file, or from `defaultCatalog` if there is no valid file, and requests an
  // update. Returns true if the file was used.
  bool Init(std::span<const std::uint8_t> defaultCatalog = {});
  AvatarType Type() const { return _type; }

  void UpdateCatalog() { _updater.Update(); }  // does nothing if an update is already running
  void AbortCatalogUpdating();
  bool IsUpdating() const { return _updater.IsUpdating(); }
  base::Signal<bool>& OnUpdated() { return _updater.OnUpdated; }  // its subscriptions end after each update
  // Downloads the catalogue entries of these avatars. For basic avatars, this does nothing and never calls
  // `onComplete`.
  void GetAvatars(std::vector<AvatarId> ids, std::function<void(bool isSuccess)> onComplete);

  virtual bool IsDownloaded() const = 0;  // also true for the default catalogue
  virtual const AvatarsCatalogResponseAvatarModel* GetAvatarMeta(AvatarId id) const = 0;
  virtual std::vector<std::string> ProvideCdns() const = 0;
  content::PictureSource GetPictureSource(AvatarId id) const;

 protected:
  using Verdict = content::CatalogueUpdater::Verdict;
  // Error reports contain `source`: a file name, a URL, or "default".
  virtual bool Load(std::span<const std::uint8_t> bytes, std::string_view source) = 0;
  // Merges a received catalogue into the current one.
  virtual Verdict Accept(std::span<const std::uint8_t> received, std::string_view source) = 0;
  // Returns what to store after Accept(). Returns std::nullopt if this fails.
  virtual std::optional<base::Bytes> GetBytesToSave(std::span<const std::uint8_t> received) const = 0;

  Services _services;

 private:
  content::CatalogueUpdater::Settings CreateUpdaterSettings();
  bool SaveCatalog(std::span<const std::uint8_t> received);

  AvatarType _type;
  AvatarsFile _file;
  content::CatalogueUpdater _updater;
};

// A new catalogue of basic avatars replaces the old one, except for the avatar that the player is earning.
// For the other types, the server only sends the requested avatars, so they are added to the catalogue.
template <class Entry>
class AvatarsCatalogController final : public AvatarsCatalogControllerBase {
 public:
  using Model = AvatarsCatalogResponseModel<Entry>;
  using AvatarsCatalogControllerBase::AvatarsCatalogControllerBase;

  const std::optional<Model>& Catalog() const { return _catalog; }
  bool IsDownloaded() const override { return _catalog.has_value(); }
  const Entry* GetAvatarMeta(AvatarId id) const override { return _catalog ? _catalog->Find(id) : nullptr; }
  std::vector<std::string> ProvideCdns() const override { return _catalog ? _catalog->cdn : Model().cdn; }
  base::Signal<> CatalogMerged;

 private:
  bool Load(std::span<const std::uint8_t> bytes, std::string_view source) override;
  Verdict Accept(std::span<const std::uint8_t> received, std::string_view source) override;
  std::optional<base::Bytes> GetBytesToSave(std::span<const std::uint8_t> received) const override;

  std::optional<Model> _catalog;
};
using AvatarsBasicCatalogController = AvatarsCatalogController<AvatarsCatalogResponseBasicAvatarModel>;
using AvatarsSpecialCatalogController = AvatarsCatalogController<AvatarsCatalogResponseSpecialAvatarModel>;
using AvatarsGeneralCatalogController = AvatarsCatalogController<AvatarsCatalogResponseGeneralAvatarModel>;

}  // namespace avatars
