// Converts medals that were imported from the game's older Android app into awards, but only those that
// players could win in every season. This happens once, and again after each import.
#pragma once

#include "core/saves/data_provider.h"
#include "core/saves/db_provider.h"

namespace awards {

class AwardsManager;

class SudokuFixMedalsController {
 public:
  struct Services {
    core::IDataProvider& store;
    core::DbProvider& database;
    std::function<base::Bytes()> readMedalTable;  // returns a serialised AwardsMigrationData
  };
  explicit SudokuFixMedalsController(Services services) : _services(std::move(services)) {}

  // If the database can't be read, the next launch tries again.
  void ReMigrationMedals(AwardsManager& awardsManager);

 private:
  std::optional<bool> HasMedalTable() const;  // std::nullopt if the database can't be opened
  void ImportMedals(AwardsManager& awardsManager) const;

  Services _services;
};

}  // namespace awards
