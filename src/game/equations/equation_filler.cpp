#include "game/equations/equation_filler.h"

#include <algorithm>
#include <numeric>
#include <vector>

namespace game {

namespace {
constexpr int FillMaxIterations = 8;

// The two operands and the result of an equation. A negative value means that the number hasn't been chosen
// yet.
struct Triple {
  int a, b, c;
};

// `IsInverse` is true for subtraction and division. They are calculated like addition and multiplication, but
// with the first operand and the result swapped.
struct OperationData {
  char16_t Symbol;
  bool IsProduct;
  bool IsInverse;
};

// Returns the divisors of a number except 1 and itself, in pairs. For example, returns 2, 18, 3, 12, 4, 9, 6
// for 36.
std::vector<int> GetDivisors(int number) {
  std::vector<int> divisors;
  for (int i = 2; i * i <= number; ++i) {
    if (number % i != 0) continue;
    divisors.push_back(i);
    if (number / i != i) divisors.push_back(number / i);
  }
  return divisors;
}

std::vector<int> GetMultiplicationOptions(int max) {
  std::vector<int> products;
  for (int number = 4; number <= max; ++number)
    if (!GetDivisors(number).empty()) products.push_back(number);
  return products;
}

class Filler {
 public:
  Filler(WorkingField& field, base::SeededRandom& random) : _field(field), _random(random) {}

  // Fills in the equations whose equals signs are in `cells`. Returns how many of them couldn't be filled.
  int FillOnce(std::span<const int> cells) {
    int failed = 0;
    for (const int index : cells) {
      const GridPoint equals = _field.PointOf(index);
      if (_field.GetVal(equals) != GridChar::Equals) continue;
      bool isFilled = false;
      for (const GridPoint step : ReadingDirections)
        if (IsSkeleton(equals, step) && GenOperation(equals, step)) isFilled = true;
      if (isFilled) continue;
      ++failed;
      _field.RemoveCoord(equals);
    }
    return failed;
  }

 private:
  bool IsSkeleton(GridPoint equals, GridPoint step) const {
    return _field.GetVal(equals - 2 * step) == WorkingField::UnsetOperator &&
           !_field.IsEmpty(equals - 3 * step) && !_field.IsEmpty(equals - step) &&
           !_field.IsEmpty(equals + step);
  }
  int ValueAt(GridPoint at) const { return GridChar::ValueOf(_field.GetVal(at)); }

  bool GenOperation(GridPoint equals, GridPoint step) {
    if (_field.GetVal(equals - 4 * step) == WorkingField::UnsetOperator && !_field.IsEmpty(equals - 5 * step))
      return GenLongSumOperation(equals, step);
    base::Shuffle(_operations, _random);
    for (const OperationData& operation : _operations) {
      GridPoint first = equals - 3 * step;
      GridPoint last = equals + step;
      if (operation.IsInverse) std::swap(first, last);
      Triple numbers{ValueAt(first), ValueAt(equals - step), ValueAt(last)};
      if (!(operation.IsProduct ? ResolveMul(numbers) : ResolvePlus(numbers))) continue;
      _field.SetVal(first, GridChar::Of(numbers.a));
      _field.SetVal(equals - step, GridChar::Of(numbers.b));
      _field.SetVal(last, GridChar::Of(numbers.c));
      _field.SetVal(equals - 2 * step, operation.Symbol);
      return true;
    }
    _field.RemoveCoord(equals - 2 * step);
    return false;
  }

  bool ResolvePlus(Triple& numbers) {
    auto& [a, b, c] = numbers;
    if (c < 0 && (a < 0 || b < 0)) {
      const int least = std::max(a, 1) + std::max(b, 1);
      if (least > _maxValue) return false;
      c = _random.Next(least, _maxValue + 1);
    }
    if (c < 0) c = a + b;
    if (a < 0) a = b < 0 ? _random.Next(1, std::max(c, 1)) : c - b;
    if (b < 0) b = c - a;
    return a >= 1 && b >= 1 && a + b == c && c <= _maxValue;
  }

  bool ResolveMul(Triple& numbers) {
    auto& [a, b, c] = numbers;
    if (a < 0 && b < 0) {
      if (c < 0) c = _products.empty() ? _random.Next(1, _maxValue) : Choose(_products);
      const std::vector<int> divisors = GetDivisors(c);
      a = divisors.empty() ? 1 : Choose(divisors);
      b = c / a;
    } else if (b < 0) {
      b = GetSecMultiplier(a, c);
    } else if (a < 0) {
      a = GetSecMultiplier(b, c);
    }
    if (c < 0) c = a * b;
    return a >= 2 && b >= 2 && a * b == c && c <= _maxValue;
  }

  int Choose(const std::vector<int>& list) { return list[_random.Next(static_cast<int>(list.size()))]; }

  // Returns the second factor if `existing` is the first one, or −1 if there is none. If the product isn't
  // known yet, chooses the second factor at random. `existing` can't be 0, because all numbers in the grid
  // are positive.
  int GetSecMultiplier(int existing, int product) {
    if (product >= 1) return product % existing == 0 ? product / existing : -1;
    const int most = _maxValue / existing;
    return most > 0 ? _random.Next(1, most + 1) : -1;
  }

  // Fills an equation that adds and subtracts three or more operands. `terms` contains the result, followed
  // by the operands from last to first. 0 means that a number hasn't been chosen yet.
  bool GenLongSumOperation(GridPoint equals, GridPoint step) {
    int count = 3;
    while (_field.GetVal(equals - (2 * count - 2) * step) == WorkingField::UnsetOperator) ++count;
    const auto placeOf = [&](int term) { return equals + (1 - 2 * term) * step; };
    std::vector<int> terms;
    for (int i = 0; i < count; ++i) terms.push_back(std::max(ValueAt(placeOf(i)), 0));

    if (count > _field.Params.maxLenght || !ResolveSum(terms)) {
      for (int i = 0; i < count - 1; ++i) _field.RemoveCoord(equals - 2 * i * step);
      return false;
    }
    for (int i = 0; i < count; ++i) {
      _field.SetVal(placeOf(i), GridChar::Of(std::abs(terms[i])));
      if (i > 0 && i < count - 1)
        _field.SetVal(placeOf(i) - step, terms[i] > 0 ? GridChar::Plus : GridChar::Minus);
    }
    return true;
  }

  // Chooses the missing terms at random, with signs that keep the running sum small. Only the last missing
  // term is calculated, so that the equation is true.
  bool ResolveSum(std::vector<int>& terms) {
    const auto isLastOpen = [&](std::size_t i) { return terms[i] == 0 && std::ranges::count(terms, 0) == 1; };
    if (terms[0] == 0 && !isLastOpen(0)) terms[0] = _random.Next(1, _maxValue + 1);
    const int half = _maxValue / 2;
    int sum = -terms[0];
    for (std::size_t i = terms.size() - 1; i > 0; --i) {
      if (isLastOpen(i)) continue;
      int& term = terms[i];
      if (term == 0) term = _random.Next(1, half);
      const bool mayBeNegative = i != terms.size() - 1 && sum - term > -half;
      if (mayBeNegative && (sum + term > half || _random.Next(0, 10) >= 8)) term = -term;
      sum += term;
    }
    if (const auto open = std::ranges::find(terms, 0); open != terms.end())
      *open = open == terms.begin() ? sum : -sum;
    return terms.front() > 0 && terms.back() > 0 && std::ranges::count(terms, 0) == 0 &&
           std::accumulate(terms.begin() + 1, terms.end(), 0) == terms.front();
  }

  WorkingField& _field;
  base::SeededRandom& _random;
  const int _maxValue = _field.Params.maxValue;
  const std::vector<int> _products = GetMultiplicationOptions(_maxValue);
  // Each shuffle starts from the order that the previous shuffle has left. Don't change this, because
  // existing level codes would then produce different grids.
  std::array<OperationData, 4> _operations{{{GridChar::Plus, false, false},
                                            {GridChar::Minus, false, true},
                                            {GridChar::Times, true, false},
                                            {GridChar::Divided, true, true}}};
};
}  // namespace

int FillEquations(WorkingField& field, std::span<const int> cells, base::SeededRandom& random) {
  Filler filler(field, random);
  const std::u16string skeletons = field.Cells;
  for (int pass = 1;; ++pass) {
    if (filler.FillOnce(cells) == 0 || pass == FillMaxIterations) return pass;
    field.Cells = skeletons;
  }
}

}  // namespace game
