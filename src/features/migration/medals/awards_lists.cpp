#include "features/migration/medals/awards_lists.h"

#include "base/terms/keys.h"

namespace migration {

namespace {
// Three medals with consecutive ids, beginning with bronze.
struct MedalFamily {
  std::string_view name;
  int firstId;
  std::string_view title = name;

  AwardInfo GetAward(int idOffset) const {
    return {firstId + idOffset,
            std::string(base::LocalizationConstants::LiveOpsDescriptionPrefix).append(title)};
  }
};

constexpr MedalFamily AndroidFamilies[]{{"", 2237, "mapunivers"},
                                        {"KILLER", 2255, "mapunivers"},
                                        {"CHRISTMAS", 2300, "christmas_adv"},
                                        {"NEW_YEAR", 2303, "ny"},
                                        {"ENGLAND", 2306, "england"},
                                        {"GROUNDHOG", 2309, "groundhog"},
                                        {"VALENTINE", 2312, "valentine"},
                                        {"RIO", 2315, "rio"},
                                        {"PATRICK", 2318, "stpatrickday"},
                                        {"STPATRICKDAY", 2321, "stpatrickday"},
                                        {"STPATRICKDAY_2022", 2324, "stpatrickday"},
                                        {"STPATRICKDAY_2023", 2327, "stpatrickday"},
                                        {"APRIL_FOOL", 2234, "april_fool"},
                                        {"EASTER", 2330, "easteradventure"},
                                        {"EASTER_2021", 2333, "easteradventure"},
                                        {"EASTER_2022", 2336, "easteradventure"},
                                        {"EASTER_2023", 2339, "easteradventure"},
                                        {"EARTH", 2342, "earthday"},
                                        {"EARTHDAY_2021", 2345, "earthday"},
                                        {"EARTHDAY_2022", 2348, "earthday"},
                                        {"EARTHDAY_2023", 2351, "earthday"},
                                        {"MOTHER", 2354, "mothersday"},
                                        {"NG_MUSEUM", 2357, "ngmuseum"},
                                        {"SUMMERTIME", 2360, "summertime"},
                                        {"PETS", 2363, "pets"},
                                        {"INDAY", 2366, "inday"},
                                        {"UNDERSEA", 2369, "underseaworld"},
                                        {"UNDERSEAWORLD_2021", 2372, "underseaworld"},
                                        {"UNDERSEAWORLD_2022", 2375, "underseaworld"},
                                        {"FOOD", 2378, "foodanddrinks"},
                                        {"FOODANDDRINKS_2021", 2381, "foodanddrinks"},
                                        {"FOODANDDRINKS_2022", 2384, "foodanddrinks"},
                                        {"DESERT", 2387, "desertworld"},
                                        {"DESERTWORLD_2021", 2390, "desertworld"},
                                        {"DESERTWORLD_2022", 2393, "desertworld"},
                                        {"STUDENTLIFE", 2396, "studentlife"},
                                        {"STUDENTLIFE_2021", 2399, "studentlife"},
                                        {"STUDENTLIFE_2022", 2402, "studentlife"},
                                        {"GREENPLANET", 2405, "greenplanet"},
                                        {"FALLFESTIVAL", 2408, "fallfestival"},
                                        {"FALLFESTIVAL_2021", 2411, "fallfestival"},
                                        {"FALLFESTIVAL_2022", 2414, "fallfestival"},
                                        {"FANTASTICVOYAGE", 2417, "fantasticvoyage"},
                                        {"FANTASTICVOYAGE_2021", 2420, "fantasticvoyage"},
                                        {"FANTASTICVOYAGE_2022", 2423, "fantasticvoyage"},
                                        {"FANTASTICVOYAGE_2023", 2426, "fantasticvoyage"},
                                        {"SPORTSHEALTH", 2429, "sportsandhealth"},
                                        {"SPORTSHEALTH_2021", 2432, "sportsandhealth"},
                                        {"SPORTSHEALTH_2022", 2435, "sportsandhealth"},
                                        {"FLOWERFESTIVAL", 2438, "flowerfestival"},
                                        {"JUNGLEWORLD", 2441, "jungleworld"},
                                        {"JUNGLEWORLD_2021", 2444, "jungleworld"},
                                        {"JUNGLEWORLD_2022", 2447, "jungleworld"},
                                        {"DANCEANDMUSIC", 2450, "danceandmusic"},
                                        {"DANCEANDMUSIC_2021", 2453, "danceandmusic"},
                                        {"DANCEANDMUSIC_2022", 2456, "danceandmusic"},
                                        {"DANCEANDMUSIC_2023", 2459, "danceandmusic"},
                                        {"HALLOWEEN", 2462, "halloween"},
                                        {"HALLOWEEN_2021", 2465, "halloween"},
                                        {"HALLOWEEN_2022", 2468, "halloween"},
                                        {"FORESTWORLD", 2471, "forestworld"},
                                        {"FORESTWORLD_2021", 2474, "forestworld"},
                                        {"FORESTWORLD_2022", 2477, "forestworld"},
                                        {"THANKSGIVINGDAY", 2480, "familytraditions"},
                                        {"THANKSGIVINGDAY_2021", 2483, "familytraditions"},
                                        {"FAMILYTRADITIONS_2022", 2486, "familytraditions"},
                                        {"WINTERTIME", 2489, "wintertime"},
                                        {"WINTERTIME_2021", 2492, "wintertime"},
                                        {"WINTERTIME_2022", 2495, "wintertime"},
                                        {"CHRISTMAS_2020", 2498, "christmas"},
                                        {"CHRISTMAS_2021", 2501, "christmas"},
                                        {"CHRISTMAS_2022", 2504, "christmas"},
                                        {"NEW_YEAR_2020", 2507, "newyear"},
                                        {"NEW_YEAR_2021", 2510, "newyear"},
                                        {"NEW_YEAR_2022", 2513, "newyear"},
                                        {"MOVIETIME", 2516, "movietime"},
                                        {"MOVIETIME_2022", 2519, "movietime"},
                                        {"MOVIETIME_2023", 2522, "movietime"},
                                        {"LOVESTORY", 2525, "lovestory"},
                                        {"LOVESTORY_2022", 2528, "lovestory"},
                                        {"LOVESTORY_2023", 2531, "lovestory"},
                                        {"DRAGONDANCE", 2534, "dragondance"},
                                        {"DRAGONDANCE_2022", 2537, "dragondance"},
                                        {"DRAGONDANCE_2023", 2540, "dragondance"},
                                        {"SPRINGFESTIVAL", 2543, "springfestival"},
                                        {"SPRINGFESTIVAL_2022", 2546, "springfestival"},
                                        {"SPRINGFESTIVAL_2023", 2549, "springfestival"},
                                        {"MOTHERDAY_2021", 2552, "mothersday2021"},
                                        {"MOTHERDAY_2022", 2555, "mothersday2021"},
                                        {"MOTHERDAY_2023", 2558, "mothersday2021"},
                                        {"NIGHTOFMUSEUMS_2021", 2561, "ngmuseum2021"},
                                        {"NIGHTOFMUSEUMS_2022", 2564, "ngmuseum2021"},
                                        {"NIGHTOFMUSEUMS_2023", 2567, "ngmuseum2021"},
                                        {"SUMMERTIME_2021", 2570, "summertime2021"},
                                        {"SUMMERTIME_2022", 2573, "summertime2021"},
                                        {"SUMMERTIME_2023", 6558, "summertime2021"},
                                        {"PETSANDFRIENDS_2021", 2576, "pets2021"},
                                        {"PETSANDFRIENDS_2022", 2579, "pets2021"},
                                        {"PETSANDFRIENDS_2023", 2582, "pets2021"},
                                        {"INDEPENDENCEDAY_2021", 2585, "inday2021"},
                                        {"INDEPENDENCEDAY_2022", 2588, "inday2021"},
                                        {"INDEPENDENCEDAY_2023", 2591, "inday2021"},
                                        {"GOODDAY_2022", 3363, "worldofgames"}};

constexpr MedalFamily IosFamilies[]{{"inday_2021", 4879},
                                    {"patrick", 4962},
                                    {"dragondance", 4783},
                                    {"fallfestival_2021", 4813},
                                    {"mothersday_2022", 4920},
                                    {"fantasticvoyage_2022", 4831},
                                    {"pets_2021", 4953, "petsandfriends_2021"},
                                    {"thanksgivingday_2021", 4822},
                                    {"halloween2020", 4867, "halloween_2020"},
                                    {"underseaworld", 5004},
                                    {"summertime_2021", 4998},
                                    {"wintertime_2022", 5028},
                                    {"sportsandhealth_2021", 4974},
                                    {"mothersday", 4914},
                                    {"studentlife", 4986},
                                    {"lovestory_2022", 4899},
                                    {"mapuniversstartkiller", 4911},
                                    {"france", 4852},
                                    {"groundhog", 4861},
                                    {"danceandmusic_2022", 4771},
                                    {"danceandmusic", 4765},
                                    {"nightofmuseums_2022", 4947},
                                    {"christmas_2021", 4759},
                                    {"christmas", 5094},
                                    {"earthday_2021", 4792},
                                    {"ngmuseum", 4941},
                                    {"fallfestival", 4810},
                                    {"newyear_2021", 4938, "newyear_2022"},
                                    {"wintertime_2021", 5025},
                                    {"japan", 5097},
                                    {"pets", 4950},
                                    {"jungleworld", 4887},
                                    {"desertworld_2022", 4780},
                                    {"mapuniversstart", 4908},
                                    {"england", 4807},
                                    {"sportsandhealth_2022", 4977},
                                    {"christmas2020", 4756},
                                    {"ny", 4932, "newyear"},
                                    {"mapunivers", 4902},
                                    {"fantasticvoyage", 4828},
                                    {"independenceday_2022", 4882},
                                    {"saintpatricksday_2022", 4968},
                                    {"movietime", 4923},
                                    {"foodanddrinks", 4834},
                                    {"easter", 4798, "easteradventure"},
                                    {"desertworld", 4774},
                                    {"usa", 5016},
                                    {"springfestival", 4980, "springfestival_2021"},
                                    {"halloween_2021", 4870},
                                    {"familytraditions", 4819},
                                    {"valentine", 5019},
                                    {"ngmuseum_2021", 4944, "nightofmuseums_2021"},
                                    {"summertime", 4995},
                                    {"forestworld_2021", 4846},
                                    {"dragondance_2022", 4786},
                                    {"aprilfools", 4751},
                                    {"earthday_2022", 4795},
                                    {"underseaworld_2021", 5007},
                                    {"mothersday_2021", 4917},
                                    {"easteradventure", 4801, "easteradventure_2021"},
                                    {"fallfestival_2022", 4816},
                                    {"germany", 4855},
                                    {"jungleworld_2021", 4890},
                                    {"rio", 4959},
                                    {"newyear", 4935, "newyear_2021"},
                                    {"foodanddrinks_2021", 4837},
                                    {"sportsandhealth", 4971},
                                    {"movietime_2022", 4929, "movietime"},
                                    {"inday", 4876},
                                    {"wintertime", 5022},
                                    {"foodanddrinks_2022", 4840},
                                    {"stpatrickday", 4965, "saintpatricksday_2021"},
                                    {"earthday", 4789},
                                    {"studentlife_2021", 4989},
                                    {"movietime_2021", 4926},
                                    {"summertime_2022", 5001},
                                    {"lovestory", 4896, "lovestory_2021"},
                                    {"forestworld_2022", 4849},
                                    {"petsandfriends_2022", 4956},
                                    {"springfestival_2022", 4983},
                                    {"studentlife_2022", 4992},
                                    {"mapunivers_v2", 4905},
                                    {"goodday_2022", 4858},
                                    {"easteradventure_2022", 4804},
                                    {"halloween_2022", 4873},
                                    {"christmas_2022", 4762},
                                    {"familytraditions_2022", 4825},
                                    {"jungleworld_2022", 4893},
                                    {"desertworld_2021", 4777},
                                    {"forestworld", 4843},
                                    {"danceandmusic_2021", 4768},
                                    {"underseaworld_2022", 5010},
                                    {"halloween", 4864},
                                    {"newyear_2022", 5299, "newyear_2023"},
                                    {"movietime_2023", 5296},
                                    {"dragondance_2023", 5290},
                                    {"fantasticstory_2023", 5293},
                                    {"springfestival_2023", 5870},
                                    {"lovestory_2023", 5867},
                                    {"saintpatricksday_2023", 5873},
                                    {"danceandmusic_2023", 5864},
                                    {"birthdayparty_2023", 6336, "bparty"},
                                    {"easteradventure_2023", 6522, "easteradventure"},
                                    {"earthday_2023", 6519, "eartday"},
                                    {"mothersday_2023", 6528, "mothersday"},
                                    {"nightofmuseums_2023", 6531, "ngmuseum"},
                                    {"summertime_2023", 6537, "summertime"},
                                    {"petsandfriends_2023", 6534, "pets"},
                                    {"independenceday_2023", 6525, "inday"},
                                    {"underseaworld_2023", 7517, "underseaworld"},
                                    {"foodanddrinks_2023", 7514, "foodanddrinks"},
                                    {"desertworld_2023", 7511, "desertworld"},
                                    {"worldofgames_2023", 7815, "worldofgames"},
                                    {"studentlife_2023", 7879, "studentlife"},
                                    {"fallfestival_2023", 7912, "fallfestival"},
                                    {"sportsandhealth_2023", 7915, "sportsandhealth"}};

std::optional<AwardInfo> FindAward(const AwardsByMedal& awards, std::string_view medal) {
  const auto award = awards.find(medal);
  return award == awards.end() ? std::nullopt : std::optional(award->second);
}

AwardsByMedal MapOldAndroidMedals() {
  AwardsByMedal awards{{"TUTORIAL_GOLD", {2270, "tutor_title"}}};
  for (const MedalFamily& family : AndroidFamilies) {
    const std::string prefix = family.name.empty() ? "" : std::string(family.name) + "_";
    const bool isSilverBeforeGold = family.name == "SUMMERTIME_2023";
    constexpr int BronzeOffset = 0;
    const int silverOffset = isSilverBeforeGold ? 1 : 2;
    const int goldOffset = isSilverBeforeGold ? 2 : 1;
    awards[prefix + "BRONZE"] = family.GetAward(BronzeOffset);
    awards[prefix + "SILVER"] = family.GetAward(silverOffset);
    awards[prefix + "GOLD"] = family.GetAward(goldOffset);
  }
  return awards;
}

AwardsByMedal MapOldIosMedals() {
  constexpr int Gold = 1, Silver = 2, Bronze = 3;
  AwardsByMedal awards;
  for (const MedalFamily& family : IosFamilies)
    for (const int grade : {Bronze, Silver, Gold}) {
      const std::string medal = std::string(family.name) + "_" + std::to_string(grade);
      const int idOffsetFromBronze = Bronze - grade;
      awards[medal] = family.GetAward(idOffsetFromBronze);
    }
  return awards;
}
}  // namespace

const AwardsByMedal& AwardsListAndroid::Awards() {
  static const AwardsByMedal Table = MapOldAndroidMedals();
  return Table;
}

std::optional<AwardInfo> AwardsListAndroid::GetItem(std::string_view awardName) {
  return FindAward(Awards(), awardName);
}

int AwardsListAndroid::FrameType(std::string_view awardName) {
  if (awardName.ends_with("GOLD")) return 3;
  if (awardName.ends_with("SILVER")) return 2;
  return awardName.ends_with("BRONZE") ? 1 : 0;
}

const AwardsByMedal& AwardsListIos::Awards() {
  static const AwardsByMedal Table = MapOldIosMedals();
  return Table;
}

std::optional<AwardInfo> AwardsListIos::GetItem(std::string_view medal) {
  return FindAward(Awards(), medal);
}

}  // namespace migration
