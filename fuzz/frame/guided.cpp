// Passes the inputs that libFuzzer generates to the readers. The first byte of an input selects the reader.
// At exit, the program prints how many inputs each reader got, and how many of them it accepted.
#include <algorithm>
#include <cstdio>

#include "fuzz/frame/damage.h"
#include "fuzz/frame/readers.h"

namespace {
struct Counted {
  fuzz::Reader reader;
  long inputs = 0;
  long used = 0;
};

std::vector<Counted>& Table() {
  // Never destroyed, because PrintCounts needs it at exit.
  static auto* const table = new std::vector<Counted>;
  return *table;
}

void PrintCounts() {
  for (const auto& [reader, inputs, used] : Table())
    std::printf("%10ld inputs %10ld used  %s\n", inputs, used, reader.name.c_str());
}

void WriteSeeds(const base::Path& corpus) {
  for (std::size_t row = 0; row < Table().size(); ++row) {
    int number = 0;
    for (const std::string& seed : Table()[row].reader.seeds)
      base::WriteFileSafely(corpus / ("seed-" + std::to_string(row) + "-" + std::to_string(++number)),
                            static_cast<char>(row) + seed);
  }
}
}  // namespace

extern "C" {
std::size_t LLVMFuzzerMutate(std::uint8_t* data, std::size_t size, std::size_t room);

// If the last command-line argument is a folder, writes the seeds to it. libFuzzer uses this folder as its
// corpus.
int LLVMFuzzerInitialize(int* count, char*** words) {
  for (fuzz::Reader& reader : fuzz::Readers()) Table().push_back({std::move(reader)});
  if (const base::Path last = (*words)[*count - 1]; std::filesystem::is_directory(last)) WriteSeeds(last);
  std::atexit(PrintCounts);
  return 0;
}

int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  if (size == 0) return 0;
  Counted& row = Table()[data[0] % Table().size()];
  ++row.inputs;
  row.used += row.reader.read({data + 1, size - 1});
  return 0;
}

// Creates a new input from an existing one. In most cases, libFuzzer changes some bytes, which tests the
// parser. In other cases, Damage() changes a value. This gets past the parser, but takes longer. Sometimes,
// the input is first replaced with the seed of a random reader. Otherwise, the readers with the most branches
// would get nearly all inputs.
std::size_t LLVMFuzzerCustomMutator(std::uint8_t* data, std::size_t size, std::size_t room, unsigned seed) {
  base::Random random(seed);
  const auto put = [&](const std::string& content) {
    size = 1 + std::min(content.size(), room - 1);
    std::copy_n(content.begin(), size - 1, data + 1);
  };
  if (size < 2 || fuzz::OneIn(10, random)) {
    data[0] = static_cast<std::uint8_t>(random.Next() % Table().size());
    put(fuzz::AnyOf(Table()[data[0]].reader.seeds, random));
  }
  if (!fuzz::OneIn(8, random)) return 1 + LLVMFuzzerMutate(data + 1, size - 1, room - 1);
  put(fuzz::Damage(base::AsText({data + 1, size - 1}), random));
  return size;
}
}
