// Lists the medals that players won in older Android and iOS versions of the game. All of them share three
// pictures: bronze, silver and gold.
#include "features/migration/medals/awards_lists.h"
#include "features/migration/medals/claims.h"
#include "servers/awards/medal_lists.h"

namespace servers {

namespace {
constexpr std::array ImportedMetals{"imported/bronze", "imported/silver", "imported/gold"};

// Returns the key of the event's title in titles.json, such as "pets" for the old localization key
// "liveops_awards_events_pets2021".
std::string GetTitleKey(std::string_view oldKey) {
  constexpr std::string_view Prefix = "liveops_awards_events_";
  constexpr std::pair<std::string_view, std::string_view> RenamedEvents[]{
      {"aprilfools", "april_fool"},
      {"christmas_adv", "christmas"},
      {"eartday", "earthday"},
      {"fantasticstory", "fantasticvoyage"},
      {"goodday", "worldofgames"},
      {"independenceday", "inday"},
      {"nightofmuseums", "ngmuseum"},
      {"ny", "newyear"},
      {"patrick", "stpatrickday"},
      {"petsandfriends", "pets"},
      {"saintpatricksday", "stpatrickday"}};
  if (oldKey.starts_with(Prefix)) oldKey.remove_prefix(Prefix.size());
  const std::string_view eventName = oldKey.substr(0, oldKey.find_last_not_of("_0123456789") + 1);
  for (const auto& [oldName, currentName] : RenamedEvents)
    if (eventName == oldName) return std::string(currentName);
  return std::string(eventName);
}

// Adds the medals that players of the old Android version could win in every season: three classic and three
// killer medals.
void ListMedalsOfAndroidSeasons(MedalList& list) {
  constexpr int Seasons = 20;
  for (int season = 1; season <= Seasons; ++season)
    for (int medal = 0; medal < 6; ++medal)
      list.Add({MedalId(MedalKind::Imported, season, medal + 1),
                ImportedMetals.at(static_cast<std::size_t>(medal % 3))});
}

std::vector<Award> ReadMedalsFromOldTables() {
  std::vector<Award> medals;
  const auto addMedals = [&](const std::string& name, const migration::AwardInfo& award, int metalIndex) {
    for (const int id : migration::GetAwardIds(name))
      medals.push_back({.id = static_cast<std::uint32_t>(id),
                        .picture = ImportedMetals.at(static_cast<std::size_t>(metalIndex)),
                        .titleKey = GetTitleKey(award.locKey)});
  };
  for (const auto& [name, award] : migration::AwardsListAndroid::Awards()) {
    const int oneBasedMetal = migration::AwardsListAndroid::FrameType(name);
    addMedals(name, award, oneBasedMetal - 1);
  }
  for (const auto& [name, award] : migration::AwardsListIos::Awards()) {
    constexpr int LastPlace = 3;  // wins bronze, the first metal
    const int place = name.back() - '0';
    addMedals(name, award, LastPlace - place);
  }
  return medals;
}
}  // namespace

void ListImportedMedals(MedalList& list) {
  static const std::vector<Award> FromOldTables = ReadMedalsFromOldTables();
  ListMedalsOfAndroidSeasons(list);
  for (const Award& medal : FromOldTables) list.Add(medal);
}

}  // namespace servers
