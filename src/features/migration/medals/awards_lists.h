// From the names of the medals of the earlier applications to awards and the keys of their titles.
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

namespace AwardsListAndroid {  // "KILLER_GOLD"
const AwardsByMedal& Awards();
std::optional<AwardInfo> GetItem(std::string_view awardName);
int FrameType(std::string_view awardName);  // 3 gold, 2 silver, 1 bronze, else 0
}  // namespace AwardsListAndroid

namespace AwardsListIos {  // "japan_1"; 1 is the best of three
const AwardsByMedal& Awards();
std::optional<AwardInfo> GetItem(std::string_view medal);
}  // namespace AwardsListIos

}  // namespace migration
