/*
 * Reads a formula by recursive descent: Whole calls Sum, Sum calls Product, and Product calls
 * Single, which goes back to Sum for brackets. They all eat from the front of the same rest of the
 * text. Whatever can't be read throws, and Evaluate turns that into an empty result.
 */
#include "engine/models/Formula.h"

#include "engine/core/Math.h"

#include <cctype>
#include <stdexcept>

namespace keepfront {

namespace {

struct NoSense : std::exception {};

class Reader {
public:
    Reader(std::string_view text, const Formula& formula) : rest(text), formula(formula) {}

    // A range draws from the formula's generator, so evaluating the same text again can give
    // another value. Text left over, as in "2 3", is refused.
    float Whole() {
        float value = Sum();
        if (Take("..")) value = formula.random.Range(value, Sum());
        SkipSpaces();
        if (!rest.empty()) throw NoSense();
        return value;
    }

private:
    std::string_view rest;
    const Formula& formula;

    // Works from left to right: "8 - 2 - 1" is 5. Products are read first, so "2 + 3 * 4" is 14.
    float Sum() {
        float value = Product();
        while (true) {
            if (Take("+")) {
                value += Product();
            } else if (Take("-")) {
                value -= Product();
            } else {
                return value;
            }
        }
    }

    float Product() {
        float value = Single();
        while (true) {
            if (Take("*")) {
                value *= Single();
            } else if (Take("/")) {
                // Dividing by zero doesn't throw; the result is infinite or not a number, and the
                // caller has to deal with it.
                value /= Single();
            } else {
                return value;
            }
        }
    }

    float Single() {
        if (Take("-")) return -Single();
        if (Take("(")) {
            float value = Sum();
            if (!Take(")")) throw NoSense();
            return value;
        }
        if (rest.empty()) throw NoSense();
        // The Take calls above have already skipped leading spaces, so rest begins with the sign
        // that decides.
        return std::isalpha(static_cast<unsigned char>(rest[0])) ? Named() : Number();
    }

    float Named() {
        size_t end = 0;
        while (end < rest.size() && std::isalnum(static_cast<unsigned char>(rest[end]))) end++;
        auto found = formula.names.find(rest.substr(0, end));
        if (found == formula.names.end()) throw NoSense();
        rest.remove_prefix(end);
        return found->second;
    }

    // Stops before the two points of a range.
    float Number() {
        // In "0.1..0.3" the second point is followed by a point and not by a digit, so the number
        // ends after "0.1" and Whole finds the "..".
        size_t end = 0;
        while (end < rest.size() && (Digit(end) || (rest[end] == '.' && Digit(end + 1)))) end++;
        if (end == 0) throw NoSense();
        auto value = ReadNumber(rest.substr(0, end));
        if (!value) throw NoSense();
        rest.remove_prefix(end);
        return static_cast<float>(*value);
    }

    bool Digit(size_t at) const {
        return at < rest.size() && std::isdigit(static_cast<unsigned char>(rest[at]));
    }

    bool Take(std::string_view sign) {
        SkipSpaces();
        if (!rest.starts_with(sign)) return false;
        rest.remove_prefix(sign.size());
        SkipSpaces();
        return true;
    }

    void SkipSpaces() {
        while (rest.starts_with(' ')) rest.remove_prefix(1);
    }
};

}  // namespace

std::optional<float> Formula::Evaluate(std::string_view text) const {
    try {
        return Reader(text, *this).Whole();
    } catch (const std::exception&) {
        return std::nullopt;
    }
}

}  // namespace keepfront
