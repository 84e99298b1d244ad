/*
 * Checks the growth of seeds in CAbstractObjectBuilder with one-character texts, whose merged form
 * shows the order in which pieces were taken.
 */
#include "Toolset/Src/AbstractObjectBuilder.h"

#include <gtest/gtest.h>

#include <cctype>
#include <string>

using namespace Velmora;

namespace {

using CTexts = Vtl::CArray<std::string>;

// A capital letter collects the digits around it, as far as a bar.
class CDigitsCollector final : public CAbstractObjectBuilder<std::string> {
public:
    explicit CDigitsCollector(bool takesPlaces) : takesPlaces(takesPlaces) {}

private:
    void Prepare(CTexts&) const override {}
    // Digits are appended at the end, so a grown text still begins with its capital letter.
    bool IsSeed(const std::string& text) const override { return std::isupper(text[0]); }
    bool IsInForwardReach(const std::string&, const std::string& next) const override { return next != "|"; }
    bool IsInBackwardReach(const std::string&, const std::string& previous) const override { return previous != "|"; }
    bool TakesPlaceOf(const std::string&, const std::string&) const override { return takesPlaces; }
    bool TryMerge(std::string& grown, std::string& candidate) const override
    {
        if (!std::isdigit(candidate[0]))
            return false;
        grown += candidate;
        return true;
    }

    const bool takesPlaces;
};

}

TEST(AbstractObjectBuilder, GrowsForwardThenBackwardWithinReach)
{
    const CTexts pieces{"1", "2", "x", "A", "3", "y", "4", "|", "5", "|", "6", "B"};
    // A takes 3 and 4, passing over y, stops at the bar, then goes back for 2 and 1. The 5 has no
    // seed between its bars.
    EXPECT_EQ(CDigitsCollector(false).Build(pieces), (CTexts{"x", "A3421", "y", "|", "5", "|", "B6"}));
    // Now A ends up where the 1 stood, ahead of x.
    EXPECT_EQ(CDigitsCollector(true).Build(pieces), (CTexts{"A3421", "x", "y", "|", "5", "|", "B6"}));
}
