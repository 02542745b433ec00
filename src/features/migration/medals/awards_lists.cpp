/*
 * Maps the medal names of the old Android and iOS apps to award ids and title keys. Each platform
 * has a compact list of medal families, which MapMedals expands into a table with one entry per
 * event, year and grade. The tables are built when Awards is first called, and GetItem searches
 * them by the full medal name. Ids are counted up from a family's first id, so the order of years
 * and grades decides which medal gets which id.
 */
#include "features/migration/medals/awards_lists.h"

#include <array>
#include <span>
#include <vector>

#include "base/terms/keys.h"

namespace migration {

namespace {
// Marks an event whose medal names carry no year. In a list of years it takes its place like the
// others and uses up three ids.
constexpr int NoYear = 0;
constexpr std::string_view OwnName;
constexpr bool SilverBeforeGold = true;

// The medals of an event that took place once or in several years. There are three medals for each time that
// it took place. Their ids are consecutive, beginning with bronze.
struct MedalFamily {
  std::string_view name;  // followed by the year, for example "EASTER_2021", unless it is NoYear
  // The id of the bronze medal for the first entry in `years`. A family with n entries there takes
  // the ids from firstId to firstId + 3 * n - 1. MapMedals doesn't check whether another family
  // uses them too.
  int firstId;
  std::string_view title = OwnName;  // OwnName means the name with the year
  // Ids are given out in this order. A year can only be appended if the three ids after the last
  // one belong to it; otherwise it needs a family of its own, as SUMMERTIME has for 2023.
  std::vector<int> years = {NoYear};
  // Applies to all years of the family and needs grades called SILVER and GOLD, so it isn't for
  // IosFamilies.
  bool isSilverBeforeGold = false;
};

// Ids here run bronze, gold, silver. EASTER starts at 2330 and has four entries in its years:
// EASTER_BRONZE is 2330, EASTER_GOLD 2331 and EASTER_SILVER 2332, then EASTER_2021_BRONZE is 2333,
// and so on up to EASTER_2023_SILVER with 2341. A name may occur in several families, as CHRISTMAS
// does, if their years differ. A repeated name and year would overwrite the earlier medals.
const MedalFamily AndroidFamilies[]{{"", 2237, "mapunivers"},
                                    {"KILLER", 2255, "mapunivers"},
                                    {"CHRISTMAS", 2300, "christmas_adv"},
                                    {"NEW_YEAR", 2303, "ny"},
                                    {"ENGLAND", 2306, "england"},
                                    {"GROUNDHOG", 2309, "groundhog"},
                                    {"VALENTINE", 2312, "valentine"},
                                    {"RIO", 2315, "rio"},
                                    {"PATRICK", 2318, "stpatrickday"},
                                    {"STPATRICKDAY", 2321, "stpatrickday", {NoYear, 2022, 2023}},
                                    {"APRIL_FOOL", 2234, "april_fool"},
                                    {"EASTER", 2330, "easteradventure", {NoYear, 2021, 2022, 2023}},
                                    {"EARTH", 2342, "earthday"},
                                    {"EARTHDAY", 2345, "earthday", {2021, 2022, 2023}},
                                    {"MOTHER", 2354, "mothersday"},
                                    {"NG_MUSEUM", 2357, "ngmuseum"},
                                    {"SUMMERTIME", 2360, "summertime"},
                                    {"PETS", 2363, "pets"},
                                    {"INDAY", 2366, "inday"},
                                    {"UNDERSEA", 2369, "underseaworld"},
                                    {"UNDERSEAWORLD", 2372, "underseaworld", {2021, 2022}},
                                    {"FOOD", 2378, "foodanddrinks"},
                                    {"FOODANDDRINKS", 2381, "foodanddrinks", {2021, 2022}},
                                    {"DESERT", 2387, "desertworld"},
                                    {"DESERTWORLD", 2390, "desertworld", {2021, 2022}},
                                    {"STUDENTLIFE", 2396, "studentlife", {NoYear, 2021, 2022}},
                                    {"GREENPLANET", 2405, "greenplanet"},
                                    {"FALLFESTIVAL", 2408, "fallfestival", {NoYear, 2021, 2022}},
                                    {"FANTASTICVOYAGE", 2417, "fantasticvoyage", {NoYear, 2021, 2022, 2023}},
                                    {"SPORTSHEALTH", 2429, "sportsandhealth", {NoYear, 2021, 2022}},
                                    {"FLOWERFESTIVAL", 2438, "flowerfestival"},
                                    {"JUNGLEWORLD", 2441, "jungleworld", {NoYear, 2021, 2022}},
                                    {"DANCEANDMUSIC", 2450, "danceandmusic", {NoYear, 2021, 2022, 2023}},
                                    {"HALLOWEEN", 2462, "halloween", {NoYear, 2021, 2022}},
                                    {"FORESTWORLD", 2471, "forestworld", {NoYear, 2021, 2022}},
                                    {"THANKSGIVINGDAY", 2480, "familytraditions", {NoYear, 2021}},
                                    {"FAMILYTRADITIONS", 2486, "familytraditions", {2022}},
                                    {"WINTERTIME", 2489, "wintertime", {NoYear, 2021, 2022}},
                                    {"CHRISTMAS", 2498, "christmas", {2020, 2021, 2022}},
                                    {"NEW_YEAR", 2507, "newyear", {2020, 2021, 2022}},
                                    {"MOVIETIME", 2516, "movietime", {NoYear, 2022, 2023}},
                                    {"LOVESTORY", 2525, "lovestory", {NoYear, 2022, 2023}},
                                    {"DRAGONDANCE", 2534, "dragondance", {NoYear, 2022, 2023}},
                                    {"SPRINGFESTIVAL", 2543, "springfestival", {NoYear, 2022, 2023}},
                                    {"MOTHERDAY", 2552, "mothersday2021", {2021, 2022, 2023}},
                                    {"NIGHTOFMUSEUMS", 2561, "ngmuseum2021", {2021, 2022, 2023}},
                                    {"SUMMERTIME", 2570, "summertime2021", {2021, 2022}},
                                    {"SUMMERTIME", 6558, "summertime2021", {2023}, SilverBeforeGold},
                                    {"PETSANDFRIENDS", 2576, "pets2021", {2021, 2022, 2023}},
                                    {"INDEPENDENCEDAY", 2585, "inday2021", {2021, 2022, 2023}},
                                    {"GOODDAY", 3363, "worldofgames", {2022}}};

// Ids here run from grade 3, which is bronze, to grade 1, the best. danceandmusic starts at 4765
// with three entries in its years: danceandmusic_3 is 4765, danceandmusic_1 is 4767, and
// danceandmusic_2022_1 ends the range with 4773. Some titles don't follow from the name and are
// spelled out: the medals of newyear_2021 have the title newyear_2022. In christmas2020 the digits
// are part of the name, so its bronze medal is christmas2020_3.
const MedalFamily IosFamilies[]{{"aprilfools", 4751},
                                {"christmas2020", 4756},
                                {"christmas", 4759, OwnName, {2021, 2022}},
                                {"danceandmusic", 4765, OwnName, {NoYear, 2021, 2022}},
                                {"desertworld", 4774, OwnName, {NoYear, 2021, 2022}},
                                {"dragondance", 4783, OwnName, {NoYear, 2022}},
                                {"earthday", 4789, OwnName, {NoYear, 2021, 2022}},
                                {"easter", 4798, "easteradventure"},
                                {"easteradventure", 4801, "easteradventure_2021"},
                                {"easteradventure", 4804, OwnName, {2022}},
                                {"england", 4807},
                                {"fallfestival", 4810, OwnName, {NoYear, 2021, 2022}},
                                {"familytraditions", 4819},
                                {"thanksgivingday", 4822, OwnName, {2021}},
                                {"familytraditions", 4825, OwnName, {2022}},
                                {"fantasticvoyage", 4828, OwnName, {NoYear, 2022}},
                                {"foodanddrinks", 4834, OwnName, {NoYear, 2021, 2022}},
                                {"forestworld", 4843, OwnName, {NoYear, 2021, 2022}},
                                {"france", 4852},
                                {"germany", 4855},
                                {"goodday", 4858, OwnName, {2022}},
                                {"groundhog", 4861},
                                {"halloween", 4864},
                                {"halloween2020", 4867, "halloween_2020"},
                                {"halloween", 4870, OwnName, {2021, 2022}},
                                {"inday", 4876, OwnName, {NoYear, 2021}},
                                {"independenceday", 4882, OwnName, {2022}},
                                {"jungleworld", 4887, OwnName, {NoYear, 2021, 2022}},
                                {"lovestory", 4896, "lovestory_2021"},
                                {"lovestory", 4899, OwnName, {2022}},
                                {"mapunivers", 4902},
                                {"mapunivers_v2", 4905},
                                {"mapuniversstart", 4908},
                                {"mapuniversstartkiller", 4911},
                                {"mothersday", 4914, OwnName, {NoYear, 2021, 2022}},
                                {"movietime", 4923, OwnName, {NoYear, 2021}},
                                {"movietime", 4929, "movietime", {2022}},
                                {"ny", 4932, "newyear"},
                                {"newyear", 4935, "newyear_2021"},
                                {"newyear", 4938, "newyear_2022", {2021}},
                                {"ngmuseum", 4941},
                                {"ngmuseum", 4944, "nightofmuseums_2021", {2021}},
                                {"nightofmuseums", 4947, OwnName, {2022}},
                                {"pets", 4950},
                                {"pets", 4953, "petsandfriends_2021", {2021}},
                                {"petsandfriends", 4956, OwnName, {2022}},
                                {"rio", 4959},
                                {"patrick", 4962},
                                {"stpatrickday", 4965, "saintpatricksday_2021"},
                                {"saintpatricksday", 4968, OwnName, {2022}},
                                {"sportsandhealth", 4971, OwnName, {NoYear, 2021, 2022}},
                                {"springfestival", 4980, "springfestival_2021"},
                                {"springfestival", 4983, OwnName, {2022}},
                                {"studentlife", 4986, OwnName, {NoYear, 2021, 2022}},
                                {"summertime", 4995, OwnName, {NoYear, 2021, 2022}},
                                {"underseaworld", 5004, OwnName, {NoYear, 2021, 2022}},
                                {"usa", 5016},
                                {"valentine", 5019},
                                {"wintertime", 5022, OwnName, {NoYear, 2021, 2022}},
                                {"christmas", 5094},
                                {"japan", 5097},
                                {"dragondance", 5290, OwnName, {2023}},
                                {"fantasticstory", 5293, OwnName, {2023}},
                                {"movietime", 5296, OwnName, {2023}},
                                {"newyear", 5299, "newyear_2023", {2022}},
                                {"danceandmusic", 5864, OwnName, {2023}},
                                {"lovestory", 5867, OwnName, {2023}},
                                {"springfestival", 5870, OwnName, {2023}},
                                {"saintpatricksday", 5873, OwnName, {2023}},
                                {"birthdayparty", 6336, "bparty", {2023}},
                                {"earthday", 6519, "eartday", {2023}},
                                {"easteradventure", 6522, "easteradventure", {2023}},
                                {"independenceday", 6525, "inday", {2023}},
                                {"mothersday", 6528, "mothersday", {2023}},
                                {"nightofmuseums", 6531, "ngmuseum", {2023}},
                                {"petsandfriends", 6534, "pets", {2023}},
                                {"summertime", 6537, "summertime", {2023}},
                                {"desertworld", 7511, "desertworld", {2023}},
                                {"foodanddrinks", 7514, "foodanddrinks", {2023}},
                                {"underseaworld", 7517, "underseaworld", {2023}},
                                {"worldofgames", 7815, "worldofgames", {2023}},
                                {"studentlife", 7879, "studentlife", {2023}},
                                {"fallfestival", 7912, "fallfestival", {2023}},
                                {"sportsandhealth", 7915, "sportsandhealth", {2023}}};

std::optional<AwardInfo> FindAward(const AwardsByMedal& awards, std::string_view medal) {
  // find leaves the table unchanged for an unknown medal, whereas operator[] would add an entry.
  const auto award = awards.find(medal);
  return award == awards.end() ? std::nullopt : std::optional(award->second);
}

std::string GetEventName(const MedalFamily& family, int year) {
  const std::string name(family.name);
  return year == NoYear ? name : name + "_" + std::to_string(year);
}

// Returns the medals of all families. `grades` is in the order of the ids.
AwardsByMedal MapMedals(std::span<const MedalFamily> families, const std::array<std::string, 3>& grades) {
  AwardsByMedal awards;
  // `id` is set once per family and carries on from year to year. For FALLFESTIVAL, 2021 begins
  // with 2411, because the medals without a year took 2408 to 2410.
  for (const MedalFamily& family : families)
    for (int id = family.firstId; const int year : family.years) {
      const std::string event = GetEventName(family, year);
      const std::string prefix = event.empty() ? "" : event + "_";
      // The three grades share one title key. A title that is spelled out is also shared between
      // the years: the keys of EASTER_GOLD and EASTER_2022_GOLD both end in easteradventure.
      const std::string titleKey = std::string(base::LocalizationConstants::LiveOpsDescriptionPrefix)
                                       .append(family.title == OwnName ? event : family.title);
      // The first grade gets the lowest id, so reordering `grades` would give the medals each
      // other's ids.
      for (const std::string& grade : grades) awards[prefix + grade] = {id++, titleKey};
      // For SUMMERTIME_2023, the loop above makes gold 6559 and silver 6560, and the swap makes
      // silver 6559 and gold 6560. Bronze keeps 6558. Only the ids move, since the titles are the
      // same.
      if (family.isSilverBeforeGold) std::swap(awards[prefix + "SILVER"].id, awards[prefix + "GOLD"].id);
    }
  return awards;
}

AwardsByMedal MapOldAndroidMedals() {
  AwardsByMedal awards = MapMedals(AndroidFamilies, {"BRONZE", "GOLD", "SILVER"});
  // This medal has a single grade and a title key without the common prefix, so it doesn't fit a
  // family and is added separately.
  awards["TUTORIAL_GOLD"] = {2270, "tutor_title"};
  return awards;
}
}  // namespace

const AwardsByMedal& AwardsListAndroid::Awards() {
  // Built on the first call and kept while the program runs, so callers can hold on to the
  // returned reference. If several threads arrive at once, one builds the table and the others
  // wait.
  static const AwardsByMedal Table = MapOldAndroidMedals();
  return Table;
}

std::optional<AwardInfo> AwardsListAndroid::GetItem(std::string_view awardName) {
  return FindAward(Awards(), awardName);
}

// Looks at the end of the name alone, not at the table, so it also gives a result for medals that
// GetItem doesn't know. Gold is 3 here, the reverse of the iOS grades, where 1 is the best. A name
// with none of these endings gives 0.
int AwardsListAndroid::FrameType(std::string_view awardName) {
  if (awardName.ends_with("GOLD")) return 3;
  if (awardName.ends_with("SILVER")) return 2;
  return awardName.ends_with("BRONZE") ? 1 : 0;
}

const AwardsByMedal& AwardsListIos::Awards() {
  // The grades are numbers as text, and 1 is the best, as in SeasonalAwardDTO. They are listed
  // from worst to best because the ids begin with bronze: england_3 is 4807, england_2 is 4808 and
  // england_1 is 4809.
  static const AwardsByMedal Table = MapMedals(IosFamilies, {"3", "2", "1"});
  return Table;
}

std::optional<AwardInfo> AwardsListIos::GetItem(std::string_view medal) {
  return FindAward(Awards(), medal);
}

}  // namespace migration
