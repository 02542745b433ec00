// Imports an Android player's settings.
#pragma once

#include "core/saves/data_provider.h"
#include "features/migration/android/preferences.h"
#include "features/migration/steps/services.h"

namespace migration {

void MigratePrefs(const PrefUtils& preferences, const ImportServices& services);

// Reads a date that the old app stored as text. Returns std::nullopt if it is missing or invalid.
std::optional<base::DateTime> LoadStoredDate(const core::IDataProvider& store, std::string_view key);

}  // namespace migration
