// Converts dates from the old apps.
#pragma once

#include <optional>
#include <string_view>

#include "core/saves/data_provider.h"

namespace migration {

std::int64_t GetLocalMidnight(base::DateTime day);  // in Unix seconds
std::optional<base::DateTime> TryMakeDate(int year, int month, int day);
// Parses a date in the form DD-MM-YYYY, with `separator` instead of the hyphens.
std::optional<base::DateTime> ParseOldDate(std::string_view text, char separator);
// Reads a date that an old app stored as text. Returns std::nullopt if it is missing or invalid.
std::optional<base::DateTime> LoadStoredDate(const core::IDataProvider& store, std::string_view key);

}  // namespace migration
