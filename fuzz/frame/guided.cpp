// Passes libFuzzer's inputs to the fuzz targets. The first byte of an input selects the target. At exit, the
// program prints how many inputs each target got, and how many of them it accepted.
#include <algorithm>
#include <cstdio>

#include "fuzz/frame/damage.h"
#include "fuzz/frame/fuzz_target.h"

namespace {
struct CountedTarget {
  fuzz::FuzzTarget target;
  long inputCount = 0;
  long acceptedCount = 0;
};

std::vector<CountedTarget>& Targets() {
  // Never destroyed, because PrintCounts needs it at exit.
  static auto* const targets = new std::vector<CountedTarget>;
  return *targets;
}

void PrintCounts() {
  for (const auto& [target, inputCount, acceptedCount] : Targets())
    std::printf("%10ld inputs %10ld used  %s\n", inputCount, acceptedCount, target.name.c_str());
}

void WriteSeeds(const base::Path& corpusFolder) {
  for (std::size_t targetIndex = 0; targetIndex < Targets().size(); ++targetIndex) {
    const char targetSelector = static_cast<char>(targetIndex);
    const fuzz::FuzzTarget& target = Targets()[targetIndex].target;
    int seedNumber = 0;
    for (const std::string& seed : target.seeds) {
      ++seedNumber;
      const std::string fileName = "seed-" + std::to_string(targetIndex) + "-" + std::to_string(seedNumber);
      base::WriteFileSafely(corpusFolder / fileName, targetSelector + seed);
    }
  }
}

// Copies as much of the content as fits into the buffer. Returns the number of bytes copied.
std::size_t CopyToBuffer(const std::string& content, std::span<std::uint8_t> buffer) {
  const std::size_t size = std::min(content.size(), buffer.size());
  std::copy_n(content.begin(), size, buffer.begin());
  return size;
}
}  // namespace

extern "C" {
std::size_t LLVMFuzzerMutate(std::uint8_t* data, std::size_t size, std::size_t maxSize);

// If the last command-line argument is a folder, writes the seeds to it. libFuzzer starts with these inputs.
int LLVMFuzzerInitialize(int* argumentCount, char*** arguments) {
  for (fuzz::FuzzTarget& target : fuzz::ListFuzzTargets()) Targets().push_back({std::move(target)});
  const base::Path lastArgument = (*arguments)[*argumentCount - 1];
  if (std::filesystem::is_directory(lastArgument)) WriteSeeds(lastArgument);
  std::atexit(PrintCounts);
  return 0;
}

int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  if (size == 0) return 0;
  CountedTarget& counted = Targets()[data[0] % Targets().size()];
  ++counted.inputCount;
  const bool isAccepted = counted.target.read({data + 1, size - 1});
  if (isAccepted) ++counted.acceptedCount;
  return 0;
}

// Creates a new input from an existing one. Usually, libFuzzer changes some of the bytes. Sometimes, Damage()
// changes a value instead, which is slower but gets past the parser. Now and then, this function first
// replaces the input with a seed of a random target, so that all targets get enough inputs.
std::size_t LLVMFuzzerCustomMutator(std::uint8_t* data, std::size_t size, std::size_t maxSize,
                                    unsigned randomSeed) {
  base::Random random(randomSeed);
  constexpr std::size_t SelectorSize = 1;
  std::uint8_t& targetSelector = data[0];
  const std::span<std::uint8_t> content(data + SelectorSize, maxSize - SelectorSize);
  std::size_t contentSize = size == 0 ? 0 : size - SelectorSize;
  const bool restartsWithSeed = contentSize == 0 || fuzz::OneIn(10, random);
  if (restartsWithSeed) {
    targetSelector = static_cast<std::uint8_t>(random.Next() % Targets().size());
    contentSize = CopyToBuffer(fuzz::ChooseFrom(Targets()[targetSelector].target.seeds, random), content);
  }
  const bool changesOnlyBytes = !fuzz::OneIn(8, random);
  if (changesOnlyBytes)
    contentSize = LLVMFuzzerMutate(content.data(), contentSize, content.size());
  else
    contentSize = CopyToBuffer(fuzz::Damage(base::AsText(content.first(contentSize)), random), content);
  return SelectorSize + contentSize;
}
}
