// Asks the player whether to delete the statistics of a page. The caller must delete them.
#pragma once

#include "base/terms/game_terms.h"
#include "ui/controls/clicks.h"
#include "ui/controls/vard_button.h"
#include "ui/texts/localized_text.h"
#include "ui/windows/window_view_controller.h"

namespace statistics {

struct StatsResetWindowSettings {
  base::GameType GameType = base::GameType::Default;
  base::LevelDifficulty Difficulty = base::LevelDifficulty::Easy;
  std::function<void(bool isAccepted)> CloseAction;
};

class StatsResetWindowController final : public ui::AbstractWindowViewController,
                                         public ui::IOpen<StatsResetWindowSettings> {
 public:
  // Fields: description, accept, cancel; plus those of the base class
  void Describe(engine::Fields& fields) override;
  std::string ScreenId() const override;
  void Open(StatsResetWindowSettings settings) override;
  bool OnBackKey() override;

 private:
  void OnSubscribe() override;
  void OnUnsubscribe() override { _clicks.Clear(); }
  std::string GetDescriptionLocalization() const;
  void CloseWithResult(bool isAccepted);

  base::Ref<ui::LocalizedText> _descriptionText;
  base::Ref<ui::VardButton> _acceptButton;
  base::Ref<ui::VardButton> _cancelButton;
  StatsResetWindowSettings _settings;
  ui::Clicks _clicks;
};

}  // namespace statistics
