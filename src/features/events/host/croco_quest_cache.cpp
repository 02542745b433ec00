#include "features/events/host/croco_quest_cache.h"

#include "base/geometry.h"
#include "features/events/event_levels.h"

namespace events {

namespace {
// Keys under which earlier versions stored data for the Croco Quest event.
struct CrocoConstants {
  static constexpr std::string_view PopupShowedKey = "croco_quest_onboarding_popup_showed";
  static constexpr std::string_view CahcedEvent = "croco_quest_cached_fail_event";
};

// The format in which earlier versions saved a lost level in the preferences.
struct CrocoFailData {
  EventsLevelInfoData EventsLevelInfo;
  int Time1S = 0;
};
}  // namespace
}  // namespace events

template <>
struct core::JsonRecord<events::EventsLevelInfoData> {
  using T = events::EventsLevelInfoData;
  static constexpr std::tuple Fields{JsonField{"EventType", &T::EventType},
                                     JsonField{"EventId", &T::EventId},
                                     JsonField{"EventAnalyticsId", &T::EventAnalyticsId},
                                     JsonField{"LevelNum", &T::LevelNum},
                                     JsonField{"LevelId", &T::LevelId},
                                     JsonField{"Segment", &T::Segment},
                                     JsonField{"Difficulty", &T::Difficulty},
                                     JsonField{"Progress", &T::Progress},
                                     JsonField{"Limited", &T::Limited}};
};

template <>
struct core::JsonRecord<events::CrocoFailData> {
  using T = events::CrocoFailData;
  static constexpr std::tuple Fields{JsonField{"EventsLevelInfo", &T::EventsLevelInfo},
                                     JsonField{"Time1S", &T::Time1S}};
};

namespace events {

CrocoQuestCacheController::CrocoQuestCacheController(base::Path file,
                                                     const core::IDataProvider& oldPreferences)
    : _file(std::move(file)) {
  _file.ImportOldValues([&](CrocoSaveData& data) {
    const auto lostLevel = oldPreferences.GetValue<CrocoFailData>(CrocoConstants::CahcedEvent);
    data.OnBoardingPopupShown = oldPreferences.GetValue(CrocoConstants::PopupShowedKey, 0);
    data.Data = {.LevelInfo = lostLevel.EventsLevelInfo, .TimeIs = lostLevel.Time1S};
  });
}

void CrocoQuestCacheController::OnBoardingPopupShowed() {
  if (!NeedToShowOnBoardingPopup()) return;
  _file.EditWithoutSaving().OnBoardingPopupShown = 1;
  _file.Save();
}

void CrocoQuestCacheController::CacheFail(const Fail& fail) {
  _file.EditWithoutSaving().Data = {ConvertEventLevel<EventsLevelInfoData>(fail.Info),
                                    base::RoundToInt(fail.SecondsPlayed)};
  _file.Save();
}

std::optional<CrocoQuestCacheController::Fail> CrocoQuestCacheController::CachedFail() {
  const auto& [savedLevel, secondsPlayed] = _file.Get().Data;
  if (savedLevel.EventId == 0) return std::nullopt;
  return Fail{ConvertEventLevel<game::EventsLevelInfo>(savedLevel), static_cast<float>(secondsPlayed)};
}

void CrocoQuestCacheController::ClearCachedFail() {
  if (_file.Get().Data == FaildData{}) return;
  _file.EditWithoutSaving().Data = {};
  _file.Save();
}

}  // namespace events
