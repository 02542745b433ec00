// Feeds malformed JSON to the code that reads it from servers, downloaded packages and the preferences.
#include "content/delivery/wire.h"
#include "features/avatars/host/avatars_config_provider.h"
#include "features/awards/wire/legacy_awards.h"
#include "features/countdown/rules/game_inter_config.h"
#include "features/daily/wire/content_data.h"
#include "features/daily/wire/progress_data.h"
#include "features/puzzle_of_the_day/wire/tables.h"
#include "features/ranks/rules/user_progress_choice.h"
#include "features/rating/rules/rate_us_config.h"
#include "features/seasons/wire/json_forms.h"
#include "features/tournaments/wire/response_rules.h"
#include "features/tournaments/wire/stored.h"
#include "features/unlock/rules/unlock_difficulty_config.h"
#include "fuzz/frame/fuzz_target.h"
#include "fuzz/frame/sample.h"
#include "platform/simulated_device/device_script.h"
#include "tests/support/test_config.h"

namespace fuzz {

namespace {
// Creates a fuzz target that reads records of type T from JSON, calls `checkThatUseDoesntCrash`, and converts
// the records back to JSON.
template <class T>
FuzzTarget CreateJsonTarget(std::string name, void (*checkThatUseDoesntCrash)(T&) = nullptr) {
  const auto read = [checkThatUseDoesntCrash](FuzzInput input) {
    std::optional<T> record = core::FromJson<T>(base::AsText(input));
    if (!record) return false;
    if (checkThatUseDoesntCrash) checkThatUseDoesntCrash(*record);
    core::ToJson(*record);
    return true;
  };
  return {std::move(name), read, {core::ToJson(CreateSample<T>())}};
}

bool ReadFirstTournamentResponse(FuzzInput input) {
  return tournaments::BuildResponseData(base::AsText(input), {}).has_value();
}

bool ReadLaterTournamentResponse(FuzzInput input) {
  static const auto firstResponse =
      tournaments::BuildResponseData(ReadSeedFile("fuzz/seeds/tournament_first.json"), {});
  const auto response = tournaments::BuildResponseData(base::AsText(input), firstResponse);
  return response && tournaments::MergeResponse(firstResponse, *response);
}

void CheckThatEventsDontCrash(std::vector<seasons::LiveOpsEventConfig>& events) {
  for (seasons::LiveOpsEventConfig& event : events) {
    event.GetConditions();
    event.GetStartDate();
    event.Update(events.back());
  }
}

bool ReadSeasonalEvents(FuzzInput input) {
  auto config = core::FromJson<seasons::LiveOpsConfig>(base::AsText(input));
  if (!config) return false;
  std::erase_if(config->content, [](const auto& event) { return !event.IsValid(); });
  CheckThatEventsDontCrash(config->content);
  return !config->content.empty() && seasons::LiveOpsConfig::Equals(*config, *config);
}

void CheckThatMapProgressDoesntCrash(seasons::MapProgress& progress) {
  progress.GetIncompleteCount(progress.GetStagesCount() / 2);
  progress.GetLevelsWithAward();
  progress.Merge(CreateSample<seasons::MapProgress>());
  progress.UnlockFirstIncompleteLevel();
}

void CheckThatCalendarDoesntCrash(daily::DailyChallengeCommonData& calendar) {
  for (daily::DailyChallengeMonthData& month : calendar.Months) {
    const int lastDay = 31;
    const float fullProgress = 1;
    month.Set(lastDay, fullProgress);
    month.CompletedDays();
    month.GetDateAsArray();
  }
}

bool ReadDeviceConfiguration(FuzzInput input) {
  return platform::ReadDeviceScript("{}", base::AsText(input)).has_value();
}

// Reads the entries of the remote configuration that need more than a simple conversion. The results don't
// matter.
void CheckThatConfigurationDoesntCrash(test::TestConfig& config) {
  const countdown::GameInterConfigProvider adBreaks(config);
  if (const auto* adBreak = adBreaks.GetConfig(game::GameInterTriggerType::Numbers))
    adBreak->GetDelay(base::LevelDifficulty::Easy);
  unlock::UnlockDifficultyConfig::Read(config, {}).GamesNeeded(base::LevelDifficulty::Hard);
  ranks::UserProgressChoice::Make(0, 0, config);
  const avatars::AvatarsConfigProvider avatars(config);
  config.GetConfigValue("info", puzzle_of_the_day::InfoConfig());
  config.GetConfigValue("bonus_hints", std::vector<int>());
}

bool ReadRemoteConfiguration(FuzzInput input) {
  if (!core::Json::Parse(base::AsText(input))) return false;
  test::TestConfig config(base::AsText(input));
  CheckThatConfigurationDoesntCrash(config);
  return !rating::RateUsConfig().MergeRemoteValues(config).Impressions.empty();
}

// Parses the input as a list of files in the content delivery service's format.
bool ReadContentEntries(FuzzInput input) {
  std::string error;
  const auto entries = content::ContentEntry::ParseList(std::string(base::AsText(input)), error);
  return entries && !entries->empty();
}

void CheckThatExpiryDoesntCrash(content::CachedResourceMeta& cachedFile) {
  const base::DateTime now(2026, 3, 10);
  cachedFile.HasExpired(now);
}
}  // namespace

std::vector<FuzzTarget> ListFuzzTargets() {
  const std::string firstResponse = ReadSeedFile("fuzz/seeds/tournament_first.json");
  return {
      {"tournaments: first reply", ReadFirstTournamentResponse, {firstResponse}},
      {"tournaments: later reply",
       ReadLaterTournamentResponse,
       {firstResponse, ReadSeedFile("fuzz/seeds/tournament_result.json")}},
      CreateJsonTarget<tournaments::TournamentsEventProgress>("tournaments: progress"),
      CreateJsonTarget<std::vector<tournaments::TournamentsSavedGameResult>>("tournaments: unsent games"),
      {"seasons: events", ReadSeasonalEvents, {ReadSeedFile("fuzz/seeds/seasons.json")}},
      CreateJsonTarget<seasons::CdnResponse>("seasons: CDNs"),
      CreateJsonTarget<seasons::LiveOpsSequence>("seasons: sequence"),
      CreateJsonTarget<seasons::LiveOpsCommonProgress>("seasons: common progress"),
      CreateJsonTarget<seasons::LiveOpsEventProgress>("seasons: progress of an event"),
      CreateJsonTarget<seasons::MapProgress>("seasons: levels of an event", CheckThatMapProgressDoesntCrash),
      CreateJsonTarget<std::vector<daily::DailyChallengeContent>>("daily: months"),
      CreateJsonTarget<daily::ServerTime>("daily: date"),
      CreateJsonTarget<daily::CdnResponse>("daily: CDNs"),
      CreateJsonTarget<daily::CacheManagerData>("daily: cache"),
      CreateJsonTarget<daily::DailyChallengeCommonData>("daily: calendar", CheckThatCalendarDoesntCrash),
      CreateJsonTarget<awards::AwardsManagerData>("awards of earlier versions"),
      {"delivery: resources",
       ReadContentEntries,
       {R"([{"resource_id": "a/b", "etag": "c", "url": "d/e.pack", "expiration_time": 60}])"}},
      CreateJsonTarget<content::CoordResponseModel>("delivery: CDNs"),
      CreateJsonTarget<content::CachedResourceMeta>("delivery: cached file", CheckThatExpiryDoesntCrash),
      {"remote keys", ReadRemoteConfiguration, {ReadSeedFile("fuzz/seeds/remote_configuration.json")}},
      {"configuration",
       ReadDeviceConfiguration,
       {R"({"values": {"lives": 5}, "features": {"Me": false}, "ads": {}})"}},
  };
}

}  // namespace fuzz
