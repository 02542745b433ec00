#include "features/math/designer/generator_view.h"

#include <cstdio>
#include <limits>

#include "base/number_text.h"
#include "base/runtime.h"

namespace math {

using game::MpGenParams;
using game::SymOptions;

namespace {
std::string ToHexadecimal(std::int32_t seed) {
  std::array<char, 9> text;
  std::snprintf(text.data(), text.size(), "%X", static_cast<unsigned>(seed));
  return text.data();
}
}  // namespace

int NormalisedGridSize(std::string_view enteredText) {
  constexpr int DefaultSize = 11, MinSize = 5, MaxSize = 33;
  const int size = base::ParseNumber<int>(enteredText).value_or(DefaultSize);
  const int oddSize = size % 2 == 0 ? size + 1 : size;
  return std::clamp(oddSize, MinSize, MaxSize);
}

void GeneratorView::IntegerSlider::Describe(engine::Fields& fields) {
  fields("slider", Control);
  fields("label", Label);
  fields("least", Min);
  fields("most", Max);
  fields("value", Value);
}

void GeneratorView::IntegerSlider::Set(int value) {
  Value = std::clamp(value, Min, Max);
  Control->SetValueSilently(static_cast<float>(Value - Min) / static_cast<float>(Max - Min));
  Label->SetText(std::to_string(Value));
}

void GeneratorView::Describe(engine::Fields& fields) {
  fields("code", _code);
  fields("size", _size);
  fields("seed", _seed);
  fields("info", _info);
  fields("randomSeed", _randomSeed);
  fields("seedLock", _seedLock);
  fields("symX", _symmetryX);
  fields("symY", _symmetryY);
  fields("mirror", _rotationalSymmetry);
  fields("emptiness", _emptiness);
  fields("maxNumber", _maxNumber);
  fields("maxLength", _maxLength);
}

void GeneratorView::Init() {
  Listen(_randomSeed->Clicked, [this] { OnClickRandomSeed(); });
  for (const auto& symmetry : {_symmetryX, _symmetryY, _rotationalSymmetry})
    symmetry->Subscribe([this](bool) { NormaliseSize(); });
  for (IntegerSlider* slider : {&_emptiness, &_maxNumber, &_maxLength}) {
    slider->Set(slider->Value);
    Listen(slider->Control->Changed, [slider](float fraction) {
      const int range = slider->Max - slider->Min;
      slider->Set(slider->Min + base::RoundToInt(fraction * static_cast<float>(range)));
    });
  }
}

std::optional<MpGenParams> GeneratorView::ChooseParams() {
  const bool isSeedLocked = _seedLock->State();
  if (isSeedLocked) return ReadEnteredCode();
  ChooseRandomSeed();
  return ReadParams();
}

std::optional<MpGenParams> GeneratorView::ReadEnteredCode() {
  const auto enteredParams = MpGenParams::Decode(_code->Text());
  if (!enteredParams) {
    base::LogError("GeneratorView", "[GEN_MP] Invalid code for generator '" + _code->Text() + "'");
    return std::nullopt;
  }
  Show(*enteredParams);
  return ReadParams();
}

MpGenParams GeneratorView::ReadParams() {
  constexpr int Hexadecimal = 16;
  const auto seed = base::ParseExactNumber<std::uint32_t>(_seed->GetText(), Hexadecimal).value_or(0);
  const auto toByte = [](int value) { return static_cast<std::uint8_t>(value); };
  return MpGenParams{.seed = static_cast<std::int32_t>(seed),
                     .size = toByte(NormaliseSize()),
                     .symOpts = MpGenParams::PackSymOptions(_symmetryX->State(), _symmetryY->State(), _optA,
                                                            _rotationalSymmetry->State()),
                     .emptyPerc = toByte(_emptiness.Value),
                     .maxValue = toByte(_maxNumber.Value),
                     .maxLenght = toByte(_maxLength.Value)};
}

void GeneratorView::ChooseRandomSeed() {
  const auto seed = static_cast<std::int32_t>(base::Runtime::Current().random.Next());
  _seed->SetText(ToHexadecimal(seed));
  _optA = seed & 1;
}

int GeneratorView::NormaliseSize() {
  const int size = NormalisedGridSize(_size->Text());
  _size->SetText(std::to_string(size));
  return size;
}

void GeneratorView::Show(const MpGenParams& params) {
  _code->SetText(params.Encode());
  _seed->SetText(ToHexadecimal(params.seed));
  _size->SetText(std::to_string(params.size));
  _symmetryX->SetStartValue(params.If(SymOptions::SymX));
  _symmetryY->SetStartValue(params.If(SymOptions::SymY));
  _rotationalSymmetry->SetStartValue(params.If(SymOptions::SymOptB));
  _optA = params.If(SymOptions::SymOptA);
  _emptiness.Set(params.emptyPerc);
  _maxNumber.Set(params.maxValue);
  _maxLength.Set(params.maxLenght);
}

void GeneratorView::OnGenerate(const MpGenParams& params) {
  _info->SetText(_code->Text() + " + " + params.Encode());
  Show(params);
  if (CurrentCode() != _code->Text()) _history.push_back(_code->Text());
}

bool GeneratorView::RestorePreviousCode() {
  if (_history.size() < 2) return false;
  _history.pop_back();
  _code->SetText(_history.back());
  return true;
}

std::optional<std::string> GeneratorView::CurrentCode() const {
  return _history.empty() ? std::nullopt : std::optional(_history.back());
}

}  // namespace math
