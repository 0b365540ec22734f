/*
 * Forces currency and experience values into their bounds and reports what had to be changed. Each
 * public function has one static Check, which lives for the whole run and remembers which kinds of
 * fault it has reported. The caller gets the mended value whether or not a report went out.
 */
#include "brisnel/common/ValueVerifiers.h"

#include "brisnel/common/analytics/AnalyticsService.h"

#include <cmath>
#include <string>

namespace brisnel {
namespace {

/// Values that share their bounds, and of which each kind of fault is reported once.
class Check {
public:
    explicit Check(double lowest) : _lowest(lowest) {}

    double apply(double value, double substitute, const std::string& name, const std::string& suffix = "") {
        const auto mend = [&](Fault& fault, double mended) {
            report(fault, name + fault.name + suffix);
            value = mended;
        };
        // NaN must go first: it would pass both comparisons below, and its substitute still has to
        // go through them. Infinities are caught by the bounds.
        if (std::isnan(value))
            mend(_notANumber, std::isnan(substitute) ? 0 : substitute);
        if (value > CurrencyVerifier::MAX_CURRENCY)
            mend(_tooPositive, CurrencyVerifier::MAX_CURRENCY);
        if (value < _lowest)
            mend(_tooNegative, _lowest);
        return value;
    }

private:
    struct Fault {
        const char* name;
        bool isReported = false;
    };

    static void report(Fault& fault, const std::string& event) {
        if (fault.isReported)
            return;
        // The fault is marked only once it was submitted, so one that occurs before the service
        // exists is reported at a later occurrence.
        if (AnalyticsService* const analytics = AnalyticsService::instance()) {
            analytics->submitEventWithAutoParameters(event, {"timestamp"});
            fault.isReported = true;
        }
    }

    double _lowest;
    Fault _tooNegative{"too_negative"};
    Fault _tooPositive{"too_positive"};
    Fault _notANumber{"nan"};
};

} // namespace

double CurrencyVerifier::validateCurrencyDelta(double delta, Delta type, int errorId) {
    static constexpr const char* names[] = {"error_coin_", "error_diamond_", "error_picker_"};
    // One Check serves all types and ids, so after a NaN among the coins, one among the diamonds
    // is mended without a report. The parts join to a name such as "error_coin_nan_12" for id 12.
    static Check check(-MAX_CURRENCY);
    return check.apply(delta, 0, names[static_cast<int>(type)], "_" + std::to_string(errorId));
}

double CurrencyVerifier::validateCurrencyTotal(double total, double previous, Total type) {
    // The names follow the order of the enum, whose value is the index.
    static constexpr const char* names[] = {"error_coin_total_", "error_diamond_total_"};
    static Check check(0);
    return check.apply(total, previous, names[static_cast<int>(type)]);
}

double XPVerifier::validateXPTotal(double total, double previous) {
    static Check check(0);
    return check.apply(total, previous, "error_xp_total_");
}

} // namespace brisnel
