// The earlier applications named the medals of their recurring events alike in every season. These give each
// a name of its own, by numbering the seasons in the order in which they are met.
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
  // Each family of events counts from 1; a season keeps the number that it got first. 0 for a new season
  // without a family.
  int NumberOf(int seasonId, std::string_view family);

 private:
  std::map<int, int> _numbers;  // by season
  std::map<std::string, int> _counts;
};

// "SILVER" of the second classic season is "2_SILVER".
class MedalsManagerAndroid final : public IMedalsManager {
 public:
  bool IsUniversalMedal(const std::string& medalName) const override;
  std::string GetMedalName(const std::string& nameFromDb, int seasonId) override;
};

// "mapunivers_3" of the first such season is "mapunivers_1_3". One of these serves a whole import.
class MedalsManagerIos final : public IMedalsManager {
 public:
  bool IsUniversalMedal(const std::string& medalName) const override;
  std::string GetMedalName(const std::string& nameFromDb, int seasonId) override;
};

}  // namespace awards
