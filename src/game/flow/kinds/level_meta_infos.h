// What a level belongs to, for example the date of its daily challenge or the id of its event.
#pragma once

#include <cstdint>
#include <string>

#include "game/core/level/level_meta_info.h"

namespace game {

class DefaultLevelMetaInfo final : public ILevelMetaInfo {
 public:
  base::GameType GameType() const override { return base::GameType::Default; }
};

// Where the player tapped to start a daily challenge. These names are sent to analytics.
enum class PlayClickSource { action_sheet = 0, banner = 1, calendar = 2, win_screen = 3, lose_screen = 4 };
constexpr auto NamesOf(PlayClickSource) {
  using enum PlayClickSource;
  return base::EnumNames<PlayClickSource>({{action_sheet, "action_sheet"},
                                           {banner, "banner"},
                                           {calendar, "calendar"},
                                           {win_screen, "win_screen"},
                                           {lose_screen, "lose_screen"}});
}

class DcLevelInfo final : public ILevelMetaInfo {
 public:
  explicit DcLevelInfo(base::DateTime date, float progress = 0,
                       PlayClickSource source = PlayClickSource::action_sheet)
      : ProgressOnStart(progress), Source(source), _date(date) {}
  base::GameType GameType() const override { return base::GameType::DailyChallenge; }
  std::optional<base::DateTime> Date() const override { return _date; }

  float ProgressOnStart;
  PlayClickSource Source;

 private:
  base::DateTime _date;
};

class EventsLevelInfo final : public ILevelMetaInfo {
 public:
  static constexpr unsigned TeamRace = 105;
  static constexpr unsigned CrocoQuest = 106;
  base::GameType GameType() const override { return base::GameType::EventsLimited; }

  unsigned EventType = 0;
  unsigned EventId = 0;
  std::string EventAnalyticsId;
  int LevelNum = 0;
  std::string LevelId;
  int Segment = 0;
  int Difficulty = 0;  // in the event's own numbering
  float Progress = 0;
};

class LiveOpsLevelInfo final : public ILevelMetaInfo {
 public:
  base::GameType GameType() const override { return base::GameType::LiveOps; }

  int EventId = 0;
  std::string LOLevelId;
  int LOLevelNum = 0;
  int Stage = 0;
  int Difficulty = 0;  // in the event's own numbering
  float LOLevelProgress = 0;
};

class SudokuOfTheDayLevelInfo final : public ILevelMetaInfo {
 public:
  base::GameType GameType() const override { return base::GameType::SudokuOfTheDay; }
};

// Casts `info` to the requested type. Returns null if `info` is null or has another type.
template <class Info>
const Info* As(const ILevelMetaInfo* info) {
  return dynamic_cast<const Info*>(info);
}

inline bool IsCrocoQuest(const ILevelMetaInfo* info) {
  const auto* event = As<EventsLevelInfo>(info);
  return event && event->EventType == EventsLevelInfo::CrocoQuest;
}

}  // namespace game
