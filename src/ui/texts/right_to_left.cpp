#include "ui/texts/right_to_left.h"

#include "ui/texts/localization_controller.h"
#include "ui/texts/rich_tagged_string.h"

namespace ui {

void LocalizedNode::Describe(engine::Fields& fields) {
  fields("mirrorsPosition", _mirrorsPosition);
  fields("turned", _isMirrored);  // saved, because a copy of a mirrored node is also mirrored
}

void LocalizedNode::OnCreate() {
  LocalizationController* localization = LocalizationController::Instance();
  if (!localization) return;
  const auto follow = [this, localization] {
    if (localization->IsArabic() != _isMirrored) Mirror();
  };
  Listen(localization->OnLanguageChange, follow);
  follow();
}

void LocalizedNode::Mirror() {
  _isMirrored = !_isMirrored;
  engine::Node& place = node();
  place.SetScale({-place.Scale().x, place.Scale().y});
  place.SetPivot({1 - place.Pivot().x, place.Pivot().y});
  if (_mirrorsPosition) place.SetX(-place.Position().x);
}

void LocalizedImage::Describe(engine::Fields& fields) {
  fields("picture", _defaultSprite);
  fields("arabicPicture", _arabicSprite);
}

void LocalizedImage::OnCreate() {
  if (LocalizationController* localization = LocalizationController::Instance())
    Listen(localization->OnLanguageChange, [this] { Apply(); });
  Apply();
}

void LocalizedImage::Apply() {
  const LocalizationController* localization = LocalizationController::Instance();
  auto* icon = node().Get<engine::Image>();
  if (icon) icon->SetPicture(localization && localization->IsArabic() ? _arabicSprite : _defaultSprite);
}

bool FixArabicLines(engine::Text& textField, bool isFixArabic, std::string_view text) {
  if (!isFixArabic) return false;
  if (!text.empty()) textField.SetText(text);
  const std::vector<engine::TextLine> lines = textField.Lines();
  if (lines.size() < 2) return false;
  const RichTaggedString whole(textField.GetText());
  std::string fixed;
  for (const engine::TextLine& line : lines) {
    std::string piece =
        whole.Substring(static_cast<std::size_t>(line.first), static_cast<std::size_t>(line.count));
    std::erase(piece, '\n');
    if (&line != &lines.front()) fixed += '\n';
    fixed += piece;
  }
  textField.SetText(fixed);
  return true;
}

}  // namespace ui
