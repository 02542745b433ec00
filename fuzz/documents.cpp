// Tests invalid JSON from servers, packs and the preferences with the code that checks and merges it.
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
#include "fuzz/frame/readers.h"
#include "fuzz/frame/sample.h"
#include "platform/native/native_script.h"
#include "tests/support/test_config.h"

namespace fuzz {

namespace {
template <class T>
Reader JsonOf(std::string name, void (*use)(T&) = nullptr) {
  const auto read = [use](Input input) {
    std::optional<T> value = core::FromJson<T>(base::AsText(input));
    if (value && use) use(*value);
    if (value) core::ToJson(*value);
    return value.has_value();
  };
  return {std::move(name), read, {core::ToJson(Sample<T>())}};
}

bool ReadFirstTournamentReply(Input input) {
  return tournaments::BuildResponseData(base::AsText(input), {}).has_value();
}

bool ReadLaterTournamentReply(Input input) {
  static const auto stored = tournaments::BuildResponseData(SeedFile("fuzz/seeds/tournament_first.json"), {});
  const auto reply = tournaments::BuildResponseData(base::AsText(input), stored);
  return reply && tournaments::MergeResponse(stored, *reply);
}

bool ReadSeasonalEvents(Input input) {
  auto config = core::FromJson<seasons::LiveOpsConfig>(base::AsText(input));
  if (!config) return false;
  std::erase_if(config->content, [](const auto& event) { return !event.IsValid(); });
  for (seasons::LiveOpsEventConfig& event : config->content) {
    event.GetConditions();
    event.GetStartDate();
    event.Update(config->content.back());
  }
  return !config->content.empty() && seasons::LiveOpsConfig::Equals(*config, *config);
}

void UseStages(seasons::MapProgress& progress) {
  progress.GetIncompleteCount(progress.GetStagesCount() / 2);
  progress.GetLevelsWithAward();
  progress.Merge(Sample<seasons::MapProgress>());
  progress.UnlockFirstIncompleteLevel();
}

void UseCalendar(daily::DailyChallengeCommonData& calendar) {
  for (daily::DailyChallengeMonthData& month : calendar.Months) {
    month.Set(31, 1);
    month.CompletedDays();
    month.GetDateAsArray();
  }
}

bool ReadScript(Input input) {
  return platform::ReadNativeScript("{}", base::AsText(input)).has_value();
}

// Reads the records and lists in the remote configuration. Skips plain numbers, because all of them are read
// by the same few lines of code.
bool ReadRemoteKeys(Input input) {
  if (!core::Json::Parse(base::AsText(input))) return false;
  test::TestConfig config(base::AsText(input));
  const countdown::GameInterConfigProvider breaks(config);
  if (const auto* numbers = breaks.GetConfig(game::GameInterTriggerType::Numbers))
    numbers->GetDelay(base::LevelDifficulty::Easy);
  unlock::UnlockDifficultyConfig::Read(config, {}).GamesNeeded(base::LevelDifficulty::Hard);
  ranks::UserProgressChoice::Make(0, 0, config);
  const avatars::AvatarsConfigProvider avatars(config);
  config.GetConfigValue("info", puzzle_of_the_day::InfoConfig());
  config.GetConfigValue("bonus_hints", std::vector<int>());
  return !rating::RateUsConfig().MergeRemoteValues(config).Impressions.empty();
}

// Reads a list of files from the content delivery service.
bool ReadContentEntries(Input input) {
  std::string error;
  const auto entries = content::ContentEntry::ParseList(std::string(base::AsText(input)), error);
  return entries && !entries->empty();
}

void UseMeta(content::CachedResourceMeta& meta) {
  meta.HasExpired(base::DateTime(2026, 3, 10));
}
}  // namespace

std::vector<Reader> Readers() {
  const std::string firstReply = SeedFile("fuzz/seeds/tournament_first.json");
  return {
      {"tournaments: first reply", ReadFirstTournamentReply, {firstReply}},
      {"tournaments: later reply",
       ReadLaterTournamentReply,
       {firstReply, SeedFile("fuzz/seeds/tournament_result.json")}},
      JsonOf<tournaments::TournamentsEventProgress>("tournaments: progress"),
      JsonOf<std::vector<tournaments::TournamentsSavedGameResult>>("tournaments: unsent games"),
      {"seasons: events", ReadSeasonalEvents, {SeedFile("fuzz/seeds/seasons.json")}},
      JsonOf<seasons::CdnResponse>("seasons: CDNs"),
      JsonOf<seasons::LiveOpsSequence>("seasons: sequence"),
      JsonOf<seasons::LiveOpsCommonProgress>("seasons: common progress"),
      JsonOf<seasons::LiveOpsEventProgress>("seasons: progress of an event"),
      JsonOf<seasons::MapProgress>("seasons: levels of an event", UseStages),
      JsonOf<std::vector<daily::DailyChallengeContent>>("daily: months"),
      JsonOf<daily::ServerTime>("daily: date"),
      JsonOf<daily::CdnResponse>("daily: CDNs"),
      JsonOf<daily::CacheManagerData>("daily: cache"),
      JsonOf<daily::DailyChallengeCommonData>("daily: calendar", UseCalendar),
      JsonOf<awards::AwardsManagerData>("awards of earlier versions"),
      {"delivery: resources",
       ReadContentEntries,
       {R"([{"resource_id": "a/b", "etag": "c", "url": "d/e.pack", "expiration_time": 60}])"}},
      JsonOf<content::CoordResponseModel>("delivery: CDNs"),
      JsonOf<content::CachedResourceMeta>("delivery: cached file", UseMeta),
      {"remote keys", ReadRemoteKeys, {SeedFile("fuzz/seeds/remote_configuration.json")}},
      {"configuration", ReadScript, {R"({"values": {"lives": 5}, "features": {"Me": false}, "ads": {}})"}},
  };
}

}  // namespace fuzz
