/*
 * Chooses the title of the privacy row by region, and checks the region again when the row is
 * enabled or gains focus.
 */
#include "features/me/screens/me_privacy_preferences_button.h"

#include "base/terms/keys.h"
#include "core/services/project_context.h"
#include "features/me/me_window_app_state_sender.h"
#include "platform/services/vard_app_controller.h"

namespace me {

void MePrivacyPreferencesButton::OnInitialize() {
  MeWindowControlDefaultButton::OnInitialize();
  // The base class hides a title whose key is empty, and the regional key is only set afterwards.
  _title->node().SetActive(true);
  UpdateTitleForRegion();
}

void MePrivacyPreferencesButton::UpdateTitleForRegion() {
  using base::LocalizationConstants;
  using core::ProjectContext;
  if (!_model) return;
  const bool isCalifornia =
      ProjectContext::Get<platform::VardAppController>().GetRegion() == platform::VardRegion::US_CA;
  // An empty optional differs from both values, so the first call sets a title.
  if (_isCalifornia == isCalifornia) return;
  _isCalifornia = isCalifornia;
  _title->SetKey(std::string(isCalifornia ? LocalizationConstants::PrivacyPreferencesUs
                                          : LocalizationConstants::PrivacyPreferencesDefault));
  ProjectContext::Get<MeWindowAppStateSender>().Update();
}

}  // namespace me
