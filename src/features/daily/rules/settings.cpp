#include "features/daily/rules/settings.h"

#include "engine/scene/fields.h"

namespace daily {

void AudioData::Describe(engine::Fields& fields) {
  fields("type", Type);
  fields("clip", Clip);
}

void DailyChallengePlayButtonContentSettings::Describe(engine::Fields& fields) {
  fields("calendar", PlayButtonTemplate);
  fields("loseScreen", PlayButtonLoseScreenTemplate);
  fields("banner", BannerTemplate);
}

void DailyChallengeSettings::Describe(engine::Fields& fields) {
  fields("appId", AppId);
  fields("useStaticData", UseStaticData);
  fields("installDateYear", InstallDateYear);
  fields("installDateMonth", InstallDateMonth);
  fields("monthBeforeInstallDate", MonthBeforeInstallDate);
  fields("requestTimeoutConfigs", RequestTimeoutConfigs);
  fields("requestServerTimeTimeout", RequestServerTimeTimeout);
  fields("requestTimeoutContent", RequestTimeoutContent);
  fields("useLocalVdr", UseLocalVdr);
  fields("useCustomImagesForDays", UseCustomImagesForDays);
  fields("tutorialPage", TutorialPages);
  fields("sound", Sounds);
  fields("playButtonContent", PlayButtonContent);
}

}  // namespace daily
