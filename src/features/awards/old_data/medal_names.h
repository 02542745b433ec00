// In the game's old Android and iOS apps, the medals of a recurring event had the same names in every season.
// These classes make the names unique by adding the season's number. Use one object for a whole import,
// because it counts the seasons.
#pragma once

#include <map>
#include <string>

namespace awards {

class IMedalsManager {
 public:
  virtual ~IMedalsManager() = default;
  virtual bool IsUniversalMedal(const std::string& medalName) const = 0;
  virtual std::string GetMedalName(const std::string& nameFromDb, int seasonId) = 0;

 protected:
  // Returns the number of a season, counted from 1 for each recurring event (`family`). If `family` is empty,
  // returns 0, unless the season already has a number.
  int GetSeasonNumber(int seasonId, std::string_view family);

 private:
  std::map<int, int> _numbers;  // by season id
  std::map<std::string, int> _counts;
};

// Converts medal names from the Android app. For example, "SILVER" becomes "2_SILVER" in the second season.
class MedalsManagerAndroid final : public IMedalsManager {
 public:
  bool IsUniversalMedal(const std::string& medalName) const override;
  std::string GetMedalName(const std::string& nameFromDb, int seasonId) override;
};

// Converts medal names from the iOS app. For example, "mapunivers_3" becomes "mapunivers_1_3" in the first
// season.
class MedalsManagerIos final : public IMedalsManager {
 public:
  bool IsUniversalMedal(const std::string& medalName) const override;
  std::string GetMedalName(const std::string& nameFromDb, int seasonId) override;
};

}  // namespace awards
