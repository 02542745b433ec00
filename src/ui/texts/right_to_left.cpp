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
  const auto updateMirroring = [this, localization] {
    if (localization->IsArabic() != _isMirrored) Mirror();
  };
  Listen(localization->OnLanguageChange, updateMirroring);
  updateMirroring();
}

void LocalizedNode::Mirror() {
  _isMirrored = !_isMirrored;
  engine::Node& mirroredNode = node();
  mirroredNode.SetScale({-mirroredNode.Scale().x, mirroredNode.Scale().y});
  mirroredNode.SetPivot({1 - mirroredNode.Pivot().x, mirroredNode.Pivot().y});
  if (_mirrorsPosition) mirroredNode.SetX(-mirroredNode.Position().x);
}

void LocalizedImage::Describe(engine::Fields& fields) {
  fields("picture", _defaultSprite);
  fields("arabicPicture", _arabicSprite);
}

void LocalizedImage::OnCreate() {
  if (LocalizationController* localization = LocalizationController::Instance())
    Listen(localization->OnLanguageChange, [this] { UpdatePicture(); });
  UpdatePicture();
}

void LocalizedImage::UpdatePicture() {
  const LocalizationController* localization = LocalizationController::Instance();
  auto* icon = node().Get<engine::Image>();
  if (icon) icon->SetPicture(localization && localization->IsArabic() ? _arabicSprite : _defaultSprite);
}

bool FixArabicLines(engine::Text& textField, bool isFixArabic, std::string_view text) {
  if (!isFixArabic) return false;
  if (!text.empty()) textField.SetText(text);
  const std::vector<engine::TextLine> lines = textField.Lines();
  const bool isWrapped = lines.size() >= 2;
  if (!isWrapped) return false;
  const RichTaggedString taggedText(textField.GetText());
  std::string textWithPermanentLineBreaks;
  for (const engine::TextLine& line : lines) {
    std::string lineText =
        taggedText.Substring(static_cast<std::size_t>(line.first), static_cast<std::size_t>(line.count));
    std::erase(lineText, '\n');
    if (&line != &lines.front()) textWithPermanentLineBreaks += '\n';
    textWithPermanentLineBreaks += lineText;
  }
  textField.SetText(textWithPermanentLineBreaks);
  return true;
}

}  // namespace ui
