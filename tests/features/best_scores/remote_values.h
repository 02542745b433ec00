// Constants for the remote configuration setting "best_scores_type".
#pragma once

namespace best_scores {

inline constexpr int SharedRecords = 1;         // all difficulties share their records
inline constexpr int RecordsPerDifficulty = 2;  // each difficulty has its own records

}  // namespace best_scores
