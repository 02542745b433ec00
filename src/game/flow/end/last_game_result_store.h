// Stores the result of the last level.
#pragma once

#include "core/saves/data_provider.h"
#include "game/core/play/level_services.h"

namespace game {

class LastGameResultStore final : public ILastGameResultStore {
 public:
  explicit LastGameResultStore(core::IDataProvider& store) : _store(store) {}
  std::optional<LastGameResult> Load() override;
  void Store(std::optional<LastGameResult> result) override;

 private:
  core::IDataProvider& _store;
};

}  // namespace game
