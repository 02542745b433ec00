// Turns the season medals that were imported from the earlier Android application into awards, once.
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
    std::function<base::Bytes()> readMedalTable;  // an AwardsMigrationData
  };
  explicit SudokuFixMedalsController(Services services) : _services(std::move(services)) {}

  // While the database can't be read, it is tried again at every start.
  void ReMigrationMedals(AwardsManager& awardsManager);

 private:
  std::optional<bool> HasMedalTable() const;  // none: the database can't be opened
  void ImportMedals(AwardsManager& awardsManager) const;

  Services _services;
};

}  // namespace awards
