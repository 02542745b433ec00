// Provides the data of the gallery: its tabs and their awards.
#pragma once

#include "features/awards/awards_manager.h"
#include "features/awards/host.h"
#include "features/awards/rules/gallery_rows.h"
#include "features/awards/screens/award_texts.h"

namespace engine {
class Device;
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
  explicit AwardsGallery(Services services) : _services(services), _texts(services.localization) {}
  static AwardsGallery* Instance();  // from the service container; null if awards are off

  AwardsManager& Manager() const { return _services.manager; }
  const AwardTexts& Texts() const { return _texts; }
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
  std::string GetAwardLocalized(const AbstractAwardModel& award) const;  // the title

  // --- Currently unused
  int GetAwardsCountByType(std::string_view type) const;  // counts only collected awards
  int GetAwardsCountByType(AwardBackendType type) const { return GetAwardsCountByType(base::NameOf(type)); }

 private:
  const AwardsCatalogAwardMetaModel* FindMeta(std::uint32_t awardId) const;

  Services _services;
  AwardTexts _texts;
};

}  // namespace awards
