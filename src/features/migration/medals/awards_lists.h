// Maps the medal names of the old Android and iOS apps to award ids and the localization keys of their
// titles.
#pragma once

#include <map>
#include <optional>
#include <string>

namespace migration {

struct AwardInfo {
  int id = -1;
  std::string locKey;
};
using AwardsByMedal = std::map<std::string, AwardInfo, std::less<>>;

namespace AwardsListAndroid {  // names such as "KILLER_GOLD"
const AwardsByMedal& Awards();
std::optional<AwardInfo> GetItem(std::string_view awardName);
int FrameType(std::string_view awardName);  // 3: gold, 2: silver, 1: bronze, 0: others
}  // namespace AwardsListAndroid

namespace AwardsListIos {  // names such as "japan_1", where 1 is gold and 3 is bronze
const AwardsByMedal& Awards();
std::optional<AwardInfo> GetItem(std::string_view medal);
}  // namespace AwardsListIos

}  // namespace migration
