/*
 * Adds a season number to medal names that recur, so that the same medal from two seasons gets two
 * names. Each manager first works out which recurring event a name belongs to, and an empty event
 * means none. SeasonNumbers then supplies the number, and 0 leaves the name unchanged. Numbers
 * follow the order in which new season ids arrive, so medals must be passed in chronological
 * order.
 */
#include "features/awards/old_data/medal_names.h"

#include "base/number_text.h"
#include "base/text.h"

namespace awards {

namespace {
constexpr std::string_view UniversalEvent = "mapunivers";
constexpr std::string_view UniversalEventV2 = "mapunivers_v2";

// "KILLER_GOLD" gives "killer" and "GOLD" gives "classic", so the two events count their seasons
// separately.
std::string_view GetAndroidEvent(std::string_view name) {
  constexpr std::string_view Killer = "KILLER_";
  const bool isKiller = name.starts_with(Killer);
  if (isKiller) name.remove_prefix(Killer.size());
  if (name != "GOLD" && name != "SILVER" && name != "BRONZE") return {};
  return isKiller ? "killer" : "classic";
}
}  // namespace

int SeasonNumbers::GetOrAssign(int seasonId, std::string_view event) {
  // A known season keeps its number, whatever `event` is. If seasons 7 and 9 of "classic" arrive
  // in this order, they get 1 and 2, and another medal of season 7 gets 1 again.
  if (_numbers.contains(seasonId)) return _numbers.at(seasonId);
  if (event.empty()) return 0;
  return _numbers[seasonId] = ++_counts[std::string(event)];
}

bool MedalsManagerAndroid::IsUniversalMedal(const std::string& medalName) const {
  return !GetAndroidEvent(medalName).empty();
}

std::string MedalsManagerAndroid::GetMedalName(const std::string& nameFromDb, int seasonId) {
  const int season = _seasons.GetOrAssign(seasonId, GetAndroidEvent(nameFromDb));
  return season == 0 ? nameFromDb : base::Format("{0}_{1}", season, nameFromDb);
}

bool MedalsManagerIos::IsUniversalMedal(const std::string& medalName) const {
  return medalName.find(UniversalEvent) != std::string::npos;
}

std::string MedalsManagerIos::GetMedalName(const std::string& nameFromDb, int seasonId) {
  constexpr std::size_t numberSuffixLength = std::string_view("_3").size();
  if (nameFromDb.size() < numberSuffixLength) return nameFromDb;
  const auto medalNumber = base::ParseNumber<int>(base::Split(nameFromDb, '_').back());
  if (!medalNumber) return nameFromDb;
  // Cuts off the last two characters: "mapunivers_v2_3" leaves "mapunivers_v2", and in that
  // event's second season the result is "mapunivers_v2_2_3".
  const std::string event = nameFromDb.substr(0, nameFromDb.size() - numberSuffixLength);
  const bool isUniversal = event == UniversalEvent || event == UniversalEventV2;
  const std::string recurringEvent = isUniversal ? event : "";
  const int season = _seasons.GetOrAssign(seasonId, recurringEvent);
  return season == 0 ? nameFromDb : base::Format("{0}_{1}_{2}", event, season, *medalNumber);
}

}  // namespace awards
