// What a designer decides about the daily challenge: assets/config/daily.xml.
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
  std::string Clip;  // an id of config/sounds
  void Describe(engine::Fields& fields);
};

// What the Play buttons carry beside their captions; each may be left out.
struct DailyChallengePlayButtonContentSettings {
  engine::Template PlayButtonTemplate;
  engine::Template PlayButtonLoseScreenTemplate;
  engine::Template BannerTemplate;
  void Describe(engine::Fields& fields);
};

struct DailyChallengeSettings {
  static constexpr std::string_view RecordName = "DailyChallengeSettings";

  int AppId = 0;    // at the daily service
  std::string Url;  // of that service; the binder knows it

  // Where a new player's calendar begins: in this fixed month, or so many months back.
  bool UseStaticData = false;
  int InstallDateYear = 2021;
  int InstallDateMonth = 1;
  int MonthBeforeInstallDate = 3;

  // Seconds; 0 is no limit.
  int RequestTimeoutConfigs = 0;
  int RequestServerTimeTimeout = 5;
  int RequestTimeoutContent = 0;

  bool UseLocalVdr = false;             // a day starts without its month's package
  bool UseCustomImagesForDays = false;  // needs an IDailyChallengeLevelPreviewProvider

  std::vector<engine::Template> TutorialPages;
  std::vector<AudioData> Sounds;
  DailyChallengePlayButtonContentSettings PlayButtonContent;

  void Describe(engine::Fields& fields);
};

}  // namespace daily
