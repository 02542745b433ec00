/*
 * Looks up debugging switches in the current game's data provider on each call. The caller's
 * default is used if the key has no stored value, if no provider is bound or if no game is
 * running.
 */
#include "core/settings/debug_utils.h"

#include "base/terms/keys.h"
#include "core/saves/data_provider.h"
#include "core/services/project_context.h"

namespace core {

namespace {
bool ReadStoredSwitch(std::string_view key, bool byDefault) {
  const auto* store = ProjectContext::GetInstance<IDataProvider>();
  return store ? store->GetValue(key, byDefault) : byDefault;
}
}  // namespace

bool DebugUtils::IsLevelDebug(bool byDefault) {
  return ReadStoredSwitch(base::KeyValueConsts::LevelDebugInfoKey, byDefault);
}

bool DebugUtils::IsWinDebug(bool byDefault) {
  return ReadStoredSwitch(base::KeyValueConsts::WinDebugKey, byDefault);
}

}  // namespace core
