#include "game/equations/equation_filler.h"

#include <algorithm>
#include <numeric>
#include <vector>

namespace game {

namespace {
constexpr int FillMaxIterations = 8;

// The positions of an equation's cells, counted from its end: number 0 is the result, number 1 is the last
// operand, and so on.
struct EquationCells {
  GridPoint equalsSign, direction;

  GridPoint Number(int index) const { return equalsSign + (1 - 2 * index) * direction; }
  // Returns the position of the operator before a number. Before number 0, this is the equals sign.
  GridPoint SignBefore(int number) const { return Number(number) - direction; }
};

// The two operands and the result of an equation. A negative value means that the number hasn't been chosen
// yet.
struct EquationNumbers {
  int firstNumber, secondNumber, result;
};

// `IsInverse` is true for subtraction and division. `a - b = c` is calculated as `c + b = a`, and `a ÷ b = c`
// as `c × b = a`.
struct OperationData {
  char16_t Symbol;
  bool IsProduct;
  bool IsInverse;
};

// Returns the divisors of a number except 1 and itself, in pairs. For example, returns 2, 18, 3, 12, 4, 9, 6
// for 36.
std::vector<int> GetDivisors(int number) {
  std::vector<int> divisors;
  for (int divisor = 2; divisor * divisor <= number; ++divisor) {
    if (number % divisor != 0) continue;
    divisors.push_back(divisor);
    if (number / divisor != divisor) divisors.push_back(number / divisor);
  }
  return divisors;
}

std::vector<int> GetMultiplicationOptions(int maxProduct) {
  constexpr int SmallestProduct = 2 * 2;
  std::vector<int> products;
  for (int number = SmallestProduct; number <= maxProduct; ++number)
    if (!GetDivisors(number).empty()) products.push_back(number);
  return products;
}

class EquationFiller {
 public:
  EquationFiller(WorkingField& field, base::SeededRandom& random) : _field(field), _random(random) {}

  // Fills in the equations whose equals signs are in `cells`. Returns how many of them couldn't be filled.
  int FillOnce(std::span<const int> cells) {
    int failedCount = 0;
    for (const int cell : cells) {
      const GridPoint equalsSign = _field.ToPoint(cell);
      if (_field.GetVal(equalsSign) != GridChar::Equals) continue;
      bool isFilled = false;
      for (const GridPoint direction : EquationDirections) {
        const EquationCells equation{equalsSign, direction};
        if (IsSkeleton(equation) && GenOperation(equation)) isFilled = true;
      }
      if (isFilled) continue;
      ++failedCount;
      _field.RemoveCoord(equalsSign);
    }
    return failedCount;
  }

 private:
  bool HasUnsetOperatorBefore(int number, const EquationCells& equation) const {
    return _field.GetVal(equation.SignBefore(number)) == WorkingField::UnsetOperator;
  }
  bool IsSkeleton(const EquationCells& equation) const {
    return HasUnsetOperatorBefore(1, equation) && !_field.IsEmpty(equation.Number(2)) &&
           !_field.IsEmpty(equation.Number(1)) && !_field.IsEmpty(equation.Number(0));
  }
  int ValueAt(GridPoint point) const { return GridChar::ValueOf(_field.GetVal(point)); }

  bool GenOperation(const EquationCells& equation) {
    const bool hasMoreThanTwoOperands =
        HasUnsetOperatorBefore(2, equation) && !_field.IsEmpty(equation.Number(3));
    if (hasMoreThanTwoOperands) return GenLongSumOperation(equation);
    base::Shuffle(_operations, _random);
    for (const OperationData& operation : _operations) {
      GridPoint firstPoint = equation.Number(2);
      const GridPoint secondPoint = equation.Number(1);
      GridPoint resultPoint = equation.Number(0);
      if (operation.IsInverse) std::swap(firstPoint, resultPoint);
      EquationNumbers numbers{ValueAt(firstPoint), ValueAt(secondPoint), ValueAt(resultPoint)};
      const bool isResolved = operation.IsProduct ? ResolveMul(numbers) : ResolvePlus(numbers);
      if (!isResolved) continue;
      _field.SetVal(firstPoint, GridChar::Of(numbers.firstNumber));
      _field.SetVal(secondPoint, GridChar::Of(numbers.secondNumber));
      _field.SetVal(resultPoint, GridChar::Of(numbers.result));
      _field.SetVal(equation.SignBefore(1), operation.Symbol);
      return true;
    }
    _field.RemoveCoord(equation.SignBefore(1));
    return false;
  }

  bool ResolvePlus(EquationNumbers& numbers) {
    auto& [firstNumber, secondNumber, result] = numbers;
    if (result < 0 && (firstNumber < 0 || secondNumber < 0)) {
      const int minSum = std::max(firstNumber, 1) + std::max(secondNumber, 1);
      if (minSum > _maxValue) return false;
      result = _random.Next(minSum, _maxValue + 1);
    }
    if (result < 0) result = firstNumber + secondNumber;
    if (firstNumber < 0)
      firstNumber = secondNumber < 0 ? _random.Next(1, std::max(result, 1)) : result - secondNumber;
    if (secondNumber < 0) secondNumber = result - firstNumber;
    return firstNumber >= 1 && secondNumber >= 1 && firstNumber + secondNumber == result &&
           result <= _maxValue;
  }

  bool ResolveMul(EquationNumbers& numbers) {
    auto& [firstNumber, secondNumber, result] = numbers;
    if (firstNumber < 0 && secondNumber < 0) {
      if (result < 0) result = _products.empty() ? _random.Next(1, _maxValue) : Choose(_products);
      const std::vector<int> divisors = GetDivisors(result);
      firstNumber = divisors.empty() ? 1 : Choose(divisors);
      secondNumber = result / firstNumber;
    } else if (secondNumber < 0) {
      secondNumber = GetSecMultiplier(firstNumber, result);
    } else if (firstNumber < 0) {
      firstNumber = GetSecMultiplier(secondNumber, result);
    }
    if (result < 0) result = firstNumber * secondNumber;
    return firstNumber >= 2 && secondNumber >= 2 && firstNumber * secondNumber == result &&
           result <= _maxValue;
  }

  int Choose(const std::vector<int>& numbers) {
    return numbers[_random.Next(static_cast<int>(numbers.size()))];
  }

  // Returns the second factor, or −1 if `knownFactor` doesn't divide `product`. If there is no product yet,
  // chooses the factor at random.
  int GetSecMultiplier(int knownFactor, int product) {
    if (product >= 1) return product % knownFactor == 0 ? product / knownFactor : -1;
    const int maxFactor = _maxValue / knownFactor;
    return maxFactor > 0 ? _random.Next(1, maxFactor + 1) : -1;
  }

  // Fills in an equation that adds and subtracts at least three numbers, such as "5 + 3 − 2 = 6".
  bool GenLongSumOperation(const EquationCells& equation) {
    int numberCount = 3;
    while (HasUnsetOperatorBefore(numberCount - 1, equation)) ++numberCount;
    std::vector<int> terms;
    for (int i = 0; i < numberCount; ++i) terms.push_back(std::max(ValueAt(equation.Number(i)), 0));

    if (numberCount > _field.Params.maxLenght || !ResolveSum(terms)) {
      for (int i = 0; i < numberCount - 1; ++i) _field.RemoveCoord(equation.SignBefore(i));
      return false;
    }
    for (int i = 0; i < numberCount; ++i) {
      _field.SetVal(equation.Number(i), GridChar::Of(std::abs(terms[i])));
      if (i > 0 && i < numberCount - 1)
        _field.SetVal(equation.SignBefore(i), terms[i] > 0 ? GridChar::Plus : GridChar::Minus);
    }
    return true;
  }

  // Returns true 20% of the time.
  bool IsSubtractionChosen() { return _random.Next(0, 10) >= 8; }

  // Chooses the missing numbers at random and calculates the last one, so that the equation is true.
  bool ResolveSum(std::vector<int>& terms) {
    const auto isOnlyMissingTerm = [&](std::size_t i) {
      return terms[i] == 0 && std::ranges::count(terms, 0) == 1;
    };
    if (terms[0] == 0 && !isOnlyMissingTerm(0)) terms[0] = _random.Next(1, _maxValue + 1);
    const int maxRunningSum = _maxValue / 2;
    int runningSum = -terms[0];
    for (std::size_t i = terms.size() - 1; i > 0; --i) {
      if (isOnlyMissingTerm(i)) continue;
      int& term = terms[i];
      if (term == 0) term = _random.Next(1, maxRunningSum);
      const bool mayBeNegative = i != terms.size() - 1 && runningSum - term > -maxRunningSum;
      const bool mustBeNegative = mayBeNegative && runningSum + term > maxRunningSum;
      if (mustBeNegative || (mayBeNegative && IsSubtractionChosen())) term = -term;
      runningSum += term;
    }
    if (const auto missingTerm = std::ranges::find(terms, 0); missingTerm != terms.end())
      *missingTerm = missingTerm == terms.begin() ? runningSum : -runningSum;
    return terms.front() > 0 && terms.back() > 0 && std::ranges::count(terms, 0) == 0 &&
           std::accumulate(terms.begin() + 1, terms.end(), 0) == terms.front();
  }

  WorkingField& _field;
  base::SeededRandom& _random;
  const int _maxValue = _field.Params.maxValue;
  const std::vector<int> _products = GetMultiplicationOptions(_maxValue);
  // Each shuffle starts from the result of the previous one. Don't change this, or existing level codes would
  // produce different grids.
  std::array<OperationData, 4> _operations{{{GridChar::Plus, false, false},
                                            {GridChar::Minus, false, true},
                                            {GridChar::Times, true, false},
                                            {GridChar::Divided, true, true}}};
};
}  // namespace

int FillEquations(WorkingField& field, std::span<const int> cells, base::SeededRandom& random) {
  EquationFiller filler(field, random);
  const std::u16string skeletons = field.Cells;
  for (int pass = 1;; ++pass) {
    if (filler.FillOnce(cells) == 0 || pass == FillMaxIterations) return pass;
    field.Cells = skeletons;
  }
}

}  // namespace game
