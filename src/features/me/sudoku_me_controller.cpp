#include "features/me/sudoku_me_controller.h"

#include "core/services/project_context.h"
#include "core/settings/global_settings.h"
#include "features/me/screens/me_window_controller.h"
#include "platform/services/vard_zendesk.h"
#include "ui/windows/windows_manager.h"

namespace me {

SudokuMeController::SudokuMeController(const Services& services)
    : _services(services),
      _messagesSubscription(
          services.HelpCenter.UpdateMessagesCount.Subscribe([this](int count) { OnMessagesCount(count); })) {
  OnMessagesCount(services.HelpCenter.MessagesCount());
}

void SudokuMeController::OpenWindow(const std::vector<base::TabBarButtonType>& tabs) {
  // Request the number of unread messages here, because the row that shows it can't do so while hidden.
  if (_services.HelpCenter.IsInitialized()) _services.HelpCenter.RequestUnreadMessagesCount();
  core::ProjectContext::Get<ui::WindowsManager>().Open<MeWindowController>(
      MeWindowSettings{.AppStateSender = &_services.StateSender,
                       .TabBarTemplate = _services.Settings.TabBarTemplate,
                       .ToastTemplate = _services.Settings.ToastTemplate,
                       .TabBarButtons = tabs,
                       .ShouldReopenContent = true});
}

// Shows the row for support messages permanently after the first message.
void SudokuMeController::OnMessagesCount(int count) {
  if (count < 1) return;
  if (!_services.GlobalSettings.IsZendeskMyTicketsButtonActive())
    _services.GlobalSettings.SetIsZendeskMyTicketsButtonActive(1);
  _services.StateSender.Update();
}

}  // namespace me
