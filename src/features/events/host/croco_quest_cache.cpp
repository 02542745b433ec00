#include "features/events/host/croco_quest_cache.h"

#include "base/geometry.h"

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
    const int secondsPlayed = lostLevel.Time1S;
    data.OnBoardingPopupShown = oldPreferences.GetValue(CrocoConstants::PopupShowedKey, 0);
    data.Data = {.LevelInfo = lostLevel.EventsLevelInfo, .TimeIs = secondsPlayed};
  });
}

void CrocoQuestCacheController::OnBoardingPopupShowed() {
  if (!NeedToShowOnBoardingPopup()) return;
  _file.EditWithoutSaving().OnBoardingPopupShown = 1;
  _file.Save();
}

void CrocoQuestCacheController::CacheFail(const Fail& fail) {
  const game::EventsLevelInfo& level = fail.Info;
  const EventsLevelInfoData savedLevel{.EventType = level.EventType,
                                       .EventId = level.EventId,
                                       .EventAnalyticsId = level.EventAnalyticsId,
                                       .LevelNum = static_cast<std::uint32_t>(level.LevelNum),
                                       .LevelId = level.LevelId,
                                       .Segment = level.Segment,
                                       .Difficulty = static_cast<std::uint32_t>(level.Difficulty),
                                       .Progress = level.Progress,
                                       .Limited = level.Limited};
  _file.EditWithoutSaving().Data = {.LevelInfo = savedLevel, .TimeIs = base::RoundToInt(fail.SecondsPlayed)};
  _file.Save();
}

std::optional<CrocoQuestCacheController::Fail> CrocoQuestCacheController::CachedFail() {
  const auto& [level, secondsPlayed] = _file.Get().Data;
  if (level.EventId == 0) return std::nullopt;
  Fail fail{.SecondsPlayed = static_cast<float>(secondsPlayed)};
  fail.Info.EventType = level.EventType;
  fail.Info.EventId = level.EventId;
  fail.Info.EventAnalyticsId = level.EventAnalyticsId;
  fail.Info.LevelNum = static_cast<int>(level.LevelNum);
  fail.Info.LevelId = level.LevelId;
  fail.Info.Segment = level.Segment;
  fail.Info.Difficulty = static_cast<int>(level.Difficulty);
  fail.Info.Progress = level.Progress;
  fail.Info.Limited = level.Limited;
  return fail;
}

void CrocoQuestCacheController::ClearCachedFail() {
  if (_file.Get().Data == FaildData{}) return;
  _file.EditWithoutSaving().Data = {};
  _file.Save();
}

}  // namespace events
