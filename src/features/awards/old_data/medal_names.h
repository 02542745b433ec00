// In the game's old Android and iOS apps, the medals of a recurring event had the same names in every season.
// These classes make the names unique by adding the season's number. Use one object for a whole import,
// because it counts the seasons.
#pragma once

#include <map>
#include <string>

namespace awards {

// Counts the seasons of each recurring event, beginning with 1.
class SeasonNumbers {
 public:
  // Returns the season's number. If it doesn't have one yet, it gets the next number of `event`, or 0 if
  // `event` is empty.
  int GetOrAssign(int seasonId, std::string_view event);

 private:
  std::map<int, int> _numbers;  // by season id
  std::map<std::string, int> _counts;
};

class IMedalsManager {
 public:
  virtual ~IMedalsManager() = default;
  virtual bool IsUniversalMedal(const std::string& medalName) const = 0;
  virtual std::string GetMedalName(const std::string& nameFromDb, int seasonId) = 0;
};

// Converts medal names from the Android app. For example, "SILVER" becomes "2_SILVER" in the second season.
class MedalsManagerAndroid final : public IMedalsManager {
 public:
  bool IsUniversalMedal(const std::string& medalName) const override;
  std::string GetMedalName(const std::string& nameFromDb, int seasonId) override;

 private:
  SeasonNumbers _seasons;
};

// Converts medal names from the iOS app. For example, "mapunivers_3" becomes "mapunivers_1_3" in the first
// season.
class MedalsManagerIos final : public IMedalsManager {
 public:
  bool IsUniversalMedal(const std::string& medalName) const override;
  std::string GetMedalName(const std::string& nameFromDb, int seasonId) override;

 private:
  SeasonNumbers _seasons;
};

}  // namespace awards
