// Lists the medals that players won in older Android and iOS versions of the game. All of them share three
// pictures: bronze, silver and gold.
#include "features/migration/medals/awards_lists.h"
#include "features/migration/medals/claims.h"
#include "servers/awards/award_ids.h"

namespace servers {

namespace {
constexpr std::array ImportedMetals{"imported/bronze", "imported/silver", "imported/gold"};

// Extracts the event name from a localization key, such as "pets" from "liveops_awards_events_pets2021". Some
// events were spelled in several ways, which are mapped to one name.
std::string GetImportedTitle(std::string_view key) {
  constexpr std::string_view Prefix = "liveops_awards_events_";
  constexpr std::pair<std::string_view, std::string_view> Spellings[]{{"aprilfools", "april_fool"},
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
  if (key.starts_with(Prefix)) key.remove_prefix(Prefix.size());
  key = key.substr(0, key.find_last_not_of("_0123456789") + 1);
  for (const auto& [spelling, title] : Spellings)
    if (key == spelling) return std::string(title);
  return std::string(key);
}

// Adds the medals for the seasonal events of the old Android version: three classic and three killer medals
// each.
void ListMedalsOfAndroidSeasons(MedalList& list) {
  constexpr int Seasons = 20;
  for (int season = 1; season <= Seasons; ++season)
    for (int medal = 0; medal < 6; ++medal)
      list.Add({MedalId(MedalKind::Imported, season, medal + 1),
                ImportedMetals.at(static_cast<std::size_t>(medal % 3))});
}

std::vector<Medal> ReadOldTables() {
  std::vector<Medal> medals;
  const auto addMedals = [&](const std::string& name, const migration::AwardInfo& award, int metal) {
    for (const int id : migration::GetAwardIds(name))
      medals.push_back({.id = static_cast<std::uint32_t>(id),
                        .picture = ImportedMetals.at(static_cast<std::size_t>(metal)),
                        .title = GetImportedTitle(award.locKey)});
  };
  for (const auto& [name, award] : migration::AwardsListAndroid::Awards())
    addMedals(name, award, migration::AwardsListAndroid::FrameType(name) - 1);
  for (const auto& [name, award] : migration::AwardsListIos::Awards()) {
    const int place = name.back() - '0';
    addMedals(name, award, 3 - place);
  }
  return medals;
}
}  // namespace

void ListImportedMedals(MedalList& list) {
  static const std::vector<Medal> FromOldTables = ReadOldTables();
  ListMedalsOfAndroidSeasons(list);
  for (const Medal& medal : FromOldTables) list.Add(medal);
}

}  // namespace servers
