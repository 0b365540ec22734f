#pragma once

#include "proto/Award.h"

namespace brisnel {

// Keep the player's values finite and within bounds, before they reach a model or a save. What had to be mended is
// reported to the analytics, each kind once in a run.

namespace CurrencyVerifier {

inline constexpr double MAX_CURRENCY = proto::largestBalance;

enum class Delta { coins, diamonds, pickerAward };
enum class Total { coins, diamonds };

/// A change of a balance, from -MAX_CURRENCY to MAX_CURRENCY; 0 for what is no number. The id tells the report where
/// in the game the change was made.
double validateCurrencyDelta(double delta, Delta type, int errorId);
/// A balance, from 0 to MAX_CURRENCY; the previous one for what is no number.
double validateCurrencyTotal(double total, double previous, Total type);

} // namespace CurrencyVerifier

namespace XPVerifier {

inline constexpr double MAX_XP = CurrencyVerifier::MAX_CURRENCY;

/// Experience points, from 0 to MAX_XP; the previous ones for what is no number.
double validateXPTotal(double total, double previous);

} // namespace XPVerifier

} // namespace brisnel
