// A small valid sound and a small valid font. The fuzzers use them as seeds.
#pragma once

#include "engine/text/baked_font.h"
#include "fuzz/frame/fuzz_target.h"
#include "tests/support/made_pack.h"

namespace fuzz {

// A mono WAV file with four 16-bit samples at 22,050 Hz.
inline std::string CreateWavSeed() {
  using namespace std::string_literals;
  return "RIFF\x2C\0\0\0WAVEfmt \x10\0\0\0\1\0\1\0\x22\x56\0\0\x44\xAC\0\0\2\0\x10\0"s
         "data\x08\0\0\0\0\0\0\x40\0\0\0\xC0"s;
}

inline std::string CreateFontSeed() {
  const base::Bytes fontFile = base::ReadFile(FONT_FOLDER "/manrope/Manrope-SemiBold.ttf").value();
  const int faceIndex = 0;
  return ToFuzzerSeed(engine::BakeFont(fontFile, faceIndex, U"1.").value());
}

}  // namespace fuzz
