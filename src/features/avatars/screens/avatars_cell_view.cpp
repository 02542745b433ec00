#include "features/avatars/screens/avatars_cell_view.h"

#include "engine/motion/animate.h"
#include "features/avatars/avatars_analytics.h"
#include "features/avatars/avatars_controller.h"
#include "features/avatars/screens/avatars_localization_controller.h"
#include "features/avatars/sync/type_controllers.h"

namespace avatars {

namespace {
using CellState = AvatarsCellData::State;

constexpr float AvatarPressDuration1 = 0.1f;
constexpr float AvatarPressDuration2 = 0.3f;
constexpr float AvatarPressScale = 0.8f;
constexpr float AvatarSelectedScale = 0.89f;
constexpr float AvatarLockedDuration = 0.1f;
constexpr float AvatarLockedDistance = 5;
constexpr float InProgressGreyAmount = 0.35f, InProgressWhiteAmount = 0.2f;
constexpr AvatarId EggCount = 22;

// The avatars 1 to `EggCount` have eggs of their own. Avatars with higher ids share these eggs.
std::string GetEggPicture(AvatarId avatar) {
  return "avatars/eggs/" + std::to_string((avatar - 1) % EggCount + 1);
}

std::string_view GetClickAction(const AvatarsCellData& cell) {
  if (cell.CanBeSelected()) return "avatar_unlocked";
  return cell.Status == CellState::InProgress ? "avatar_progress" : "avatar_locked";
}
}  // namespace

void AvatarsCellView::Describe(engine::Fields& fields) {
  fields("button", _button);
  fields("avatar", _avatar);
  fields("picture", _spriteContainer);
  fields("selector", _selector);
  fields("lock", _lock);
  fields("egg", _egg);
  fields("description", _description);
  fields("placeholder", _placeholder);
  fields("title", _title);
  fields("text", _text);
  fields("bar", _progressBar);
}

void AvatarsCellView::OnCreate() {
  Listen(_button->Clicked, [this] { OnAvatarClick(); });
  Listen(_spriteContainer->StateChanged, [this](ui::PictureHolder::State state) { OnAvatarLoaded(state); });
}

// --- content

void AvatarsCellView::SetData(AvatarsCellData data, AvatarsController& avatars, PictureQueue& pictures) {
  _clickSequence.Complete();
  _avatars = &avatars;
  _data = std::move(data);
  node().SetName("avatar_" + std::to_string(_data.Model.Id));
  node().SetActive(true);
  _lock->SetActive(_data.Status == CellState::Locked);
  std::shared_ptr<engine::Material> greyMaterial;
  if (_data.Status == CellState::InProgress) {
    greyMaterial = std::make_shared<engine::Material>(engine::Material::Shader::Grey);
    greyMaterial->Set("amount", InProgressGreyAmount);
    greyMaterial->Set("white", InProgressWhiteAmount);
  }
  _spriteContainer->GetImage().SetMaterial(greyMaterial);
  FillDescription();
  UpdateSelector();
  _selectorSequence.Complete();
  _userAvatarSubscription = _avatars->DataController().UserAvatarChanged.Subscribe(
      base::CatchExceptions([this] { UpdateSelector(); }));
  if (_data.Status == CellState::Locked) {
    _egg->SetPicture(GetEggPicture(_data.Model.Id));
    return _spriteContainer->Clear();
  }
  if (_data.Status == CellState::Default) return _spriteContainer->RequestDefault();
  _spriteContainer->RequestAvatar(&_data.Model, pictures.EnqueuePicture());
}

void AvatarsCellView::Deactivate() {
  _userAvatarSubscription = {};
  _spriteContainer->Clear();
  node().SetActive(false);
}

void AvatarsCellView::FillDescription() {
  const AvatarsLocalizationController& texts = _avatars->LocalizationController();
  _title->node().SetActive(_data.CanBeSelected());
  _progressBar->node().SetActive(_data.Status == CellState::InProgress);
  if (_data.Status == CellState::Default) {
    _title->SetText(texts.GetValueByKey("um_avatars_default"));
    _text->SetText(texts.GetValueByKey("um_avatars_avatar"));
  } else if (_data.Status == CellState::Unlocked) {
    FillUnlockedDescription();
  } else if (_data.Status == CellState::InProgress) {
    const AvatarBasicModelProgress progress = _data.Model.GetProgress();
    _progressBar->SetProgress(progress.GetFraction(progress.Current));
    _text->SetText(texts.GetProgressTextLocalized(progress.Current, progress.Required));
  }
}

void AvatarsCellView::FillUnlockedDescription() {
  const AvatarsLocalizationController& texts = _avatars->LocalizationController();
  const AvatarBasicModel& avatar = _data.Model;
  if (avatar.Type() == AvatarType::Special) {
    const auto* catalogueEntry = _avatars->Special()->CatalogController().GetAvatarMeta(avatar.Id);
    _title->SetText(texts.GetAvatarLocalized(catalogueEntry));
  } else {
    _title->SetText(texts.GetValueByKey("um_avatars_received"));
  }
  _text->SetText(texts.GetCollectedDateTextLocalized(avatar.ReceivedTimestamp));
}

void AvatarsCellView::OnAvatarLoaded(ui::PictureHolder::State state) {
  using enum ui::PictureHolder::State;
  _description->SetActive(state == Shown || state == Default);
  _placeholder->SetActive(state == Loading || state == Failed);
  _spriteContainer->SetBackground(state == Shown && _data.Status == CellState::Unlocked);
}

void AvatarsCellView::UpdateSelector() {
  const bool isSelected = _avatars->DataController().Data.UserAvatarId == _data.Model.Id;
  constexpr float selectSeconds = AvatarPressDuration2;
  constexpr float deselectSeconds = AvatarPressDuration1;
  const float seconds = isSelected ? selectSeconds : deselectSeconds;
  _selectorSequence.Complete();
  _selectorSequence = engine::MakeSequence(*this);
  _selectorSequence.Append(engine::FadeTo(*_selector, isSelected ? 1 : 0, seconds))
      .Join(engine::ScaleTo(_spriteContainer->node(), isSelected ? AvatarSelectedScale : 1, seconds));
}

// --- taps

void AvatarsCellView::OnAvatarClick() {
  _clickSequence.Complete();
  Clicked.Invoke();
  _avatars->PlayClick();
  _clickSequence = engine::MakeSequence(*this);
  if (_data.CanBeSelected())
    SelectAvatar();
  else
    Shake();
  AvatarsAnalytics::Action(AvatarsAnalytics::GetScreenName(_data.Model.Type()), GetClickAction(_data),
                           _data.Model.Id);
}

void AvatarsCellView::SelectAvatar() {
  constexpr float shrinkSeconds = AvatarPressDuration1;
  constexpr float growBackSeconds = AvatarPressDuration2;
  _clickSequence
      .Append(engine::ScaleTo(*_avatar, AvatarPressScale, shrinkSeconds).SetEase(engine::Ease::InOutQuad))
      .AppendCallback([avatars = _avatars, id = _data.Model.Id, type = _data.Model.Type()] {
        avatars->SetUserAvatar(id, type);
      })
      .Append(engine::ScaleTo(*_avatar, 1, growBackSeconds).SetEase(engine::Ease::InOutQuad));
}

void AvatarsCellView::Shake() {
  const float startX = _avatar->Position().x;
  for (const float offsetFactor : {1.0f, -1.0f, 1.0f, -1.0f, 0.0f})
    _clickSequence.Append(
        engine::MoveXTo(*_avatar, startX + offsetFactor * AvatarLockedDistance, AvatarLockedDuration)
            .SetEase(engine::Ease::InOutQuad));
}

// --- row

void AvatarsRowView::Describe(engine::Fields& fields) {
  fields("cell", _cellTemplate);
  fields("smallCell", _cellTemplateSmall);
  fields("cells", _parent);
}

void AvatarsRowView::SetData(const AvatarsRowData& row, Layout layout, AvatarsController& avatars,
                             PictureQueue& pictures) {
  CreateMissingCells(row.size(), layout.HasSmallCells ? _cellTemplateSmall : _cellTemplate);
  const float cellWidth = 1 / static_cast<float>(layout.CellsPerRow);
  for (std::size_t i = 0; i < row.size(); ++i) {
    const float left = cellWidth * static_cast<float>(i);
    _cells[i]->node().SetAnchors({{left, 0}, {left + cellWidth, 1}});
    _cells[i]->SetData(row[i], avatars, pictures);
  }
  DeactivateFrom(row.size());
}

void AvatarsRowView::CreateMissingCells(std::size_t neededCount, const engine::Template& cellLayout) {
  while (_cells.size() < neededCount) {
    auto& cell = cellLayout.Make<AvatarsCellView>(*_parent);
    Listen(cell.Clicked, [this, &cell] { CellClicked.Invoke(cell); });
    _cells.emplace_back(cell);
  }
}

void AvatarsRowView::DeactivateFrom(std::size_t first) {
  for (std::size_t i = first; i < _cells.size(); ++i) _cells[i]->Deactivate();
}

}  // namespace avatars
