// Provides the gallery's data: its tabs, their awards, and text. The text is ready for display (see
// ui::ToDisplayText) unless a comment says otherwise.
#pragma once

#include "features/awards/awards_manager.h"
#include "features/awards/host.h"
#include "features/awards/rules/gallery_rows.h"

namespace engine {
class Device;
}
namespace ui {
class LocalizationController;
}

namespace awards {

class AwardsGallery {
 public:
  struct Services {
    AwardsManager& manager;
    const ui::LocalizationController& localization;
    const engine::Device& device;
    IAwardsAdapterSounds& sounds;
    IAwardsAdapterChallenges& challenges;
  };
  explicit AwardsGallery(Services services) : _services(services) {}
  static AwardsGallery& Instance();  // from the service container

  AwardsManager& Manager() const { return _services.manager; }
  bool IsOffline() const;
  void PlayClick() const { _services.sounds.SoundRequest(AwardsSoundPlacements::click); }
  bool OpenCalendarForCup(std::uint32_t cupId) const;

  // --- awards
  std::vector<AwardsTabType> GetAllTabs() const;
  bool HasCollectedDailyChallengesAwards() const;  // also true for an incomplete cup
  bool HasCollectedEventAwards() const;
  std::vector<GalleryRow> GetRows(AwardsTabType tab, int countInRow, bool isInnerMode) const;
  int GetMonthParam(std::uint32_t awardId) const;  // −1 if unknown
  int GetYearParam(std::uint32_t awardId) const;
  int GetAwardsCountByType(std::string_view type) const;  // counts only collected awards
  int GetAwardsCountByType(AwardBackendType type) const { return GetAwardsCountByType(base::NameOf(type)); }

  // --- texts
  std::string GetLocalization(std::string_view key) const;
  std::string LocalizeSectionHeader(std::string_view key) const;  // without ui::ToDisplayText
  std::string GetLocalizedTab(AwardsTabType tab) const;
  std::string GetYearLocalized(int year) const;
  std::string GetMonthLocalized(int month, bool fullname, bool withFix) const;
  std::string GetDcCompleted() const { return GetLocalization("um_awards_dc_completed"); }
  std::string GetProgressTextLocalized(int current, int required) const;
  std::string GetAwardLocalized(const AbstractAwardModel& award) const;
  std::string GetNewDateLocalized(int day, int month, int year) const;  // without ui::ToDisplayText
  std::string GetCollectedDateTextLocalized(std::uint64_t seconds) const;
  std::string GetLocalizedRetryTitle(bool isOffline) const;
  std::string GetLocalizedRetryDescription(bool isOffline) const;

 private:
  const AwardsCatalogAwardMetaModel* FindMeta(std::uint32_t awardId) const;
  std::string ArabicFix(std::string text) const;

  Services _services;
};

// Returns the localization key of the tab's title. The node of the tab's button has the same name.
std::string GetTabKey(AwardsTabType tab);

}  // namespace awards
