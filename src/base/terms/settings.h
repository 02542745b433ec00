// The settings that the player can switch on and off, and the interface for reading and changing them. The
// values of the enumeration are stored, so never change them.
#pragma once

#include <cstdint>

#include "base/enum_names.h"
#include "base/signal.h"

namespace base {

enum class SettingsItemType : std::uint8_t {
  Sound = 0,
  Timer = 1,
  Score = 2,
  HighlightDuplicates = 3,
  HighlightAreas = 4,
  HighlightIdenticalNumbers = 5,
  NumberFirstInput = 6,
  MistakesLimit = 7,
  AutoCheckMistakes = 8,
  AutoRemoveNotes = 9,
  CellZoom = 10,
  DisableUsedNumbers = 11,
  KakuroCombinations = 12,
  ScreenAutoLock = 13,
  SmartHint = 14,
  Vibration = 15,
  StartMessage = 16,
  Autocomplete = 17
};

constexpr auto NamesOf(SettingsItemType) {
  using enum SettingsItemType;
  return EnumNames<SettingsItemType>({{Sound, "Sound"},
                                      {Timer, "Timer"},
                                      {Score, "Score"},
                                      {HighlightDuplicates, "HighlightDuplicates"},
                                      {HighlightAreas, "HighlightAreas"},
                                      {HighlightIdenticalNumbers, "HighlightIdenticalNumbers"},
                                      {NumberFirstInput, "NumberFirstInput"},
                                      {MistakesLimit, "MistakesLimit"},
                                      {AutoCheckMistakes, "AutoCheckMistakes"},
                                      {AutoRemoveNotes, "AutoRemoveNotes"},
                                      {CellZoom, "CellZoom"},
                                      {DisableUsedNumbers, "DisableUsedNumbers"},
                                      {KakuroCombinations, "KakuroCombinations"},
                                      {ScreenAutoLock, "ScreenAutoLock"},
                                      {SmartHint, "SmartHint"},
                                      {Vibration, "Vibration"},
                                      {StartMessage, "StartMessage"},
                                      {Autocomplete, "Autocomplete"}});
}

class ISettings {
 public:
  virtual ~ISettings() = default;
  virtual bool GetValue(SettingsItemType type) const = 0;
  virtual void SetValue(SettingsItemType type, bool value) = 0;
  virtual void SetHideInSettingsPanelValue(SettingsItemType type, bool value) = 0;
  Signal<SettingsItemType> Changed;
};

}  // namespace base
