// The daily challenge's settings, which are loaded from assets/config/daily.xml.
#pragma once

#include <string>
#include <vector>

#include "base/enum_names.h"
#include "engine/scene/layout.h"

namespace daily {

inline constexpr std::string_view PackageVersion = "2.7.3";

enum class DailyChallengeSoundType {
  Click = 0,
  StarFlyAnimation = 1,
  CalendarMonthAnimation = 2,
  CupScreenAnimation = 3
};
constexpr auto NamesOf(DailyChallengeSoundType) {
  using enum DailyChallengeSoundType;
  return base::EnumNames<DailyChallengeSoundType>({{Click, "Click"},
                                                   {StarFlyAnimation, "StarFlyAnimation"},
                                                   {CalendarMonthAnimation, "CalendarMonthAnimation"},
                                                   {CupScreenAnimation, "CupScreenAnimation"}});
}

struct AudioData {
  DailyChallengeSoundType Type = DailyChallengeSoundType::Click;
  std::string Clip;  // id of a sound in config/sounds
  void Describe(engine::Fields& fields);
};

// Templates for optional content that is shown next to the text of a Play button.
struct DailyChallengePlayButtonContentSettings {
  engine::Template PlayButtonTemplate;
  engine::Template PlayButtonLoseScreenTemplate;
  engine::Template BannerTemplate;
  void Describe(engine::Fields& fields);
};

struct DailyChallengeSettings {
  static constexpr std::string_view RecordName = "DailyChallengeSettings";

  int AppId = 0;    // identifies this game to the daily challenge server
  std::string Url;  // address of that server; not part of the file

  // The first month of a new player's calendar: `InstallDateMonth` of `InstallDateYear` if `UseStaticData` is
  // true, otherwise `MonthBeforeInstallDate` months before the first launch.
  bool UseStaticData = false;
  int InstallDateYear = 2021;
  int InstallDateMonth = 1;
  int MonthBeforeInstallDate = 3;

  // Timeouts in seconds; 0 means no limit.
  int RequestTimeoutConfigs = 0;
  int RequestServerTimeTimeout = 5;
  int RequestTimeoutContent = 0;

  bool UseLocalVdr = false;             // if true, levels don't need the month's package
  bool UseCustomImagesForDays = false;  // requires an IDailyChallengeLevelPreviewProvider

  std::vector<engine::Template> TutorialPages;
  std::vector<AudioData> Sounds;
  DailyChallengePlayButtonContentSettings PlayButtonContent;

  void Describe(engine::Fields& fields);
};

}  // namespace daily
