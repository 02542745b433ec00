// The row of the privacy preferences. California's law wants other words on it, and the player may have
// travelled while the game was in the background.
#pragma once

#include <optional>

#include "features/me/screens/me_window_controls.h"

namespace me {

class MePrivacyPreferencesButton final : public MeWindowControlDefaultButton {
 public:
  void OnEnable() override { UpdateRegion(); }
  void OnFocus(bool hasFocus) override {
    if (hasFocus) UpdateRegion();
  }

 protected:
  void OnInitialize() override;

 private:
  void UpdateRegion();

  std::optional<bool> _isCalifornia;
};

}  // namespace me
