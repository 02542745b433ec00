// Sends the daily challenge's analytics events. Enum values are sent by name, except error codes, which are
// sent as numbers.
#pragma once

#include <string>
#include <vector>

#include "base/date_time.h"
#include "game/flow/hooks/feature_games.h"
#include "game/flow/kinds/level_meta_infos.h"

namespace daily {

using game::PlayClickSource;
using game::ShowCalendarPlacement;

struct ScreenIds {
  static constexpr std::string_view Calendar = "dc_calendar";
  static constexpr std::string_view Tutorial = "dc_tutorial";
  static constexpr std::string_view GetAward = "dc_get_award";
};

enum class LoadingState { loading = 0, ready = 1, local = 2 };
constexpr auto NamesOf(LoadingState) {
  using enum LoadingState;
  return base::EnumNames<LoadingState>({{loading, "loading"}, {ready, "ready"}, {local, ""}});
}
enum class PopupReason { no_internet = 0, no_content = 1, incorrect_date = 2 };
constexpr auto NamesOf(PopupReason) {
  using enum PopupReason;
  return base::EnumNames<PopupReason>(
      {{no_internet, "no_internet"}, {no_content, "no_content"}, {incorrect_date, "incorrect_date"}});
}
enum class CalendarMoving { swipe = 0, arrow_tap = 1, show_calendar = 2 };
constexpr auto NamesOf(CalendarMoving) {
  using enum CalendarMoving;
  return base::EnumNames<CalendarMoving>(
      {{swipe, "swipe"}, {arrow_tap, "arrow_tap"}, {show_calendar, "show_calendar"}});
}
enum class LoseScreenAction { restart = 0, calendar = 1, back = 2 };
constexpr auto NamesOf(LoseScreenAction) {
  using enum LoseScreenAction;
  return base::EnumNames<LoseScreenAction>({{restart, "restart"}, {calendar, "calendar"}, {back, "back"}});
}
enum class ErrorType { dc_content = 0, cup = 1, os = 2 };
constexpr auto NamesOf(ErrorType) {
  using enum ErrorType;
  return base::EnumNames<ErrorType>({{dc_content, "dc_content"}, {cup, "cup"}, {os, "os"}});
}
enum class ToastScreen { cup = 0, calendar = 1 };
constexpr auto NamesOf(ToastScreen) {
  return base::EnumNames<ToastScreen>({{ToastScreen::cup, "cup"}, {ToastScreen::calendar, "calendar"}});
}
enum class DailyChallengeToastType { error = 0, offline = 1 };
constexpr auto NamesOf(DailyChallengeToastType) {
  using enum DailyChallengeToastType;
  return base::EnumNames<DailyChallengeToastType>({{error, "error"}, {offline, "offline"}});
}
enum class ErrorCode {
  CantParseServerTime = 1,
  WriteToFile = 2,
  ApplyUpdates = 3,
  DeleteFile = 4,
  ContentIsNotValid = 5,
  CantParseContent = 6,
  CantParseCdn = 7,
  EmptyCdnList = 8,
  NoExpectedData = 9
};

// A daily challenge level that the player starts.
struct PlayedDay {
  base::DateTime Date;
  float Progress = 0;
  int CompletedDaysOfMonth = 0;
  PlayClickSource Source = PlayClickSource::action_sheet;
  std::string UserLevel;
  std::string LevelId;
};

// A result screen that was opened.
struct ShownResult {
  std::vector<std::string> Widgets;
  std::string LevelId;
  base::DateTime Date;
};

struct DailyChallengeAnalytics {
  static void DailyChallengeCalendarShow(ShowCalendarPlacement placement, LoadingState state);
  static void DailyChallengeCalendarInfoShow();
  static void DailyChallengeMonthShow(base::DateTime month, CalendarMoving by);
  static void DailyChallengeCalendarPlay(const PlayedDay& day);
  static void DailyChallengeCupGot(int count, base::DateTime month, std::string_view userLevel);
  static void DailyChallengeBanner(LoadingState state);
  static void DailyChallengeNoContent(PopupReason reason);
  static void DailyChallengeToastShow(ToastScreen screen, DailyChallengeToastType type);
  static void DailyChallengeError(ErrorCode code, std::string_view context, ErrorType type);

  static void DailyChallengeWinScreen(const ShownResult& result);
  static void DailyChallengeLoseScreen(const ShownResult& result, int solvedPercent);
  static void DailyChallengeLoseScreenClose(const std::vector<std::string>& widgets, LoseScreenAction action);

  // `from`, `to` and `month` are month keys such as "5_2024". An empty `error` means success.
  static void DailyChallengeDownloadCatalogFinished(std::string_view from, std::string_view to,
                                                    std::string_view error);
  static void DailyChallengeDownloadPackStart(std::string_view month);
  static void DailyChallengeDownloadPackFinish(std::string_view month, std::string_view error);

  static std::string ConvertDateToYYYYMMFormat(std::string_view monthKey);  // "5_2024" becomes "2024_05"
};

}  // namespace daily
