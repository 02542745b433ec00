#include "features/avatars/screens/avatars_tab.h"

#include "features/avatars/avatars_analytics.h"
#include "features/avatars/screens/avatars_localization_controller.h"
#include "features/avatars/sync/type_controllers.h"
#include "platform/views/root_canvas.h"

namespace avatars {

namespace {
constexpr float SpaceBetweenRows = 24;
constexpr float SmallScreenWidth = 360;

// Says what the player must do to unlock the avatar.
std::string GetUnlockHint(const AvatarsCellData& cell, const AvatarsLocalizationController& texts) {
  if (cell.Status != AvatarsCellData::State::InProgress)
    return texts.GetValueByKey("um_avatars_tooltip_get_previous");
  const AvatarBasicModelProgress progress = cell.Model.GetProgress();
  return texts.GetMissingAmountLocalized(cell.Model.RuleType(), progress.Required - progress.Current);
}
}  // namespace

// --- the row that is shown if there is no catalogue

void AvatarsRetryRowView::Describe(engine::Fields& fields) {
  fields("offline", _retryContent);
  fields("loader", _loaderContent);
  fields("button", _retryButton);
}

void AvatarsRetryRowView::OnCreate() {
  Listen(_retryButton->Clicked, [this] {
    AvatarsController::Instance().PlayClick();
    AvatarsAnalytics::Action(AvatarsAnalytics::GetScreenName(_catalog->Type()), "retry");
    RequestCatalog();
  });
}

void AvatarsRetryRowView::SetupView(AvatarsCatalogControllerBase& catalog) {
  _catalog = &catalog;
  RequestCatalog();
}

// Requests the catalogue, but doesn't repeat a failed request by itself. Otherwise, a tab whose catalogue is
// always rejected as invalid would send requests forever.
void AvatarsRetryRowView::RequestCatalog() {
  const auto onUpdateEnded = [this](bool /*isSuccess*/) {
    if (_catalog->IsDownloaded())
      CatalogReceived.Invoke();
    else
      UpdateState();
  };
  _updateSubscription = _catalog->OnUpdated().Subscribe(base::CatchExceptions(onUpdateEnded));
  _catalog->UpdateCatalog();
  UpdateState();
}

void AvatarsRetryRowView::UpdateState() {
  _retryContent->SetActive(!_catalog->IsUpdating());
  _loaderContent->SetActive(_catalog->IsUpdating());
}

// --- tab

void AvatarsTab::Describe(engine::Fields& fields) {
  fields("type", _type);
  fields("list", _list);
  fields("retry", _retry);
  fields("empty", _emptyMessage);
  fields.Optional("tooltip", _tooltip);
  fields("countInRow", _countInRow);
  fields("picture", _pictureHeight);
  fields("smallPicture", _smallPictureHeight);
  fields("description", _descriptionHeight);
}

void AvatarsTab::OnCreate() {
  Listen(_retry->CatalogReceived, [this] { SetupScroller(); });
  // Hide the tooltip when the list moves, because it would point at the wrong avatar.
  Listen(_list->Changed, [this] {
    if (_tooltip) _tooltip->HideTooltip();
  });
}

void AvatarsTab::OnShow(float topOffset, float bottomOffset) {
  if (_isShown || !Avatars().GetAvatarsController(_type)) return;
  _isShown = true;
  _list->SetPadding(topOffset, bottomOffset);
  SetupScroller();
}

void AvatarsTab::OnHide() {
  _isShown = false;
  if (_tooltip) _tooltip->HideTooltip();
}

void AvatarsTab::Release() {
  OnHide();
  _list->Release();
  _retry->node().SetActive(false);
}

bool AvatarsTab::HasAvatars() const {
  if (_type == AvatarType::Special) return Avatars().Special()->HasCollectedSpecialAvatars();
  return !Avatars().DataController().Data.BasicModels.empty();
}

bool AvatarsTab::NeedSmallAvatars() {
  const engine::Canvas* canvas = platform::RootCanvas::Canvas();
  return canvas && canvas->Reference().x < SmallScreenWidth;
}

float AvatarsTab::GetRowHeight(int index) const {
  const auto isLocked = [](const AvatarsCellData& cell) {
    return cell.Status == AvatarsCellData::State::Locked;
  };
  const AvatarsRowData& row = _rows[static_cast<std::size_t>(index)];
  const bool hasDescription = !std::ranges::all_of(row, isLocked);
  const bool isLastRow = index + 1 >= std::ssize(_rows);
  const float pictureHeight = NeedSmallAvatars() ? _smallPictureHeight : _pictureHeight;
  return pictureHeight + (hasDescription ? _descriptionHeight : 0) + (isLastRow ? 0 : SpaceBetweenRows);
}

void AvatarsTab::SetupScroller() {
  AvatarsCatalogControllerBase& catalog = Avatars().GetAvatarsController(_type)->CatalogController();
  const bool hasCatalogue = catalog.IsDownloaded();
  const bool hasRows = hasCatalogue && HasAvatars();
  _list->Release();
  _list->Scroll().SetEnabled(hasRows);
  _emptyMessage->SetActive(hasCatalogue && !hasRows);
  _retry->node().SetActive(!hasCatalogue);
  if (!hasCatalogue) _retry->SetupView(catalog);
  if (hasRows) ShowRows();
}

void AvatarsTab::ShowRows() {
  const int countInRow = _countInRow.Value();
  _rows = CreateRowsData(Avatars().DataController(), _type, countInRow);
  const auto fillRow = [this, countInRow](engine::Node& row, int index) {
    const AvatarsRowData& rowData = _rows[static_cast<std::size_t>(index)];
    row.Get<AvatarsRowView>()->SetData(rowData, {countInRow, NeedSmallAvatars()}, Avatars(), _pictures);
  };
  const auto onRowCreated = [this](engine::Node& row) {
    Listen(row.Get<AvatarsRowView>()->CellClicked,
           [this](const AvatarsCellView& cell) { OnCellClick(cell); });
  };
  _list->Show({.Count = static_cast<int>(_rows.size()),
               .Fill = fillRow,
               .RowLength = [this](int index) { return GetRowHeight(index); },
               .OnRowCreated = onRowCreated,
               .OnRowReleased = [](engine::Node& row, int) { row.Get<AvatarsRowView>()->OnRelease(); }});
}

void AvatarsTab::OnCellClick(const AvatarsCellView& cell) {
  const AvatarId clickedAvatar = cell.Data().Model.Id;
  const bool isSameCell = _lastClicked == clickedAvatar;
  _lastClicked = clickedAvatar;
  if (!_tooltip || cell.Data().CanBeSelected()) return;
  const bool isTooltipOfCellShown = isSameCell && _tooltip->IsShown();
  if (!isTooltipOfCellShown)
    _tooltip->ShowTooltip(GetUnlockHint(cell.Data(), Avatars().LocalizationController()),
                          cell.PicturePosition());
}

}  // namespace avatars
