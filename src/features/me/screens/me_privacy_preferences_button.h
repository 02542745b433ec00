// The row for the privacy preferences, which has a different title in California for legal reasons.
#pragma once

#include <optional>

#include "features/me/screens/me_window_controls.h"

namespace me {

class MePrivacyPreferencesButton final : public MeWindowControlDefaultButton {
 public:
  void OnEnable() override { UpdateTitleForRegion(); }
  void OnFocus(bool hasFocus) override {
    if (hasFocus) UpdateTitleForRegion();
  }

 protected:
  void OnInitialize() override;

 private:
  void UpdateTitleForRegion();

  std::optional<bool> _isCalifornia;
};

}  // namespace me
