/*
 * Rates whether two lines can be parts of one, by how far their letters would reach beyond the
 * rows that both bodies share. The constructor first learns from good, long lines which overhang
 * is usual and how far that sample can be trusted. joinQuality then measures the pair as if
 * joined, and overhangQuality rates the space above and below, against those lines too if asked to
 * be strict.
 */
#include "Lines/Extended/LineShapes.h"

#include "Platform/Vantle/Sort.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

using Vtl::rational;

constexpr CQuality minSampleQuality(614);
constexpr int minSampleWidthInBodies = 4;

// In body heights.
struct COverhangs {
    rational Above, Below;
};

COverhangs measureOverhangs(CSInterval body, CSInterval extended, int tolerance = 0)
{
    // A body from 100 to 120 within rows 92 to 125 has overhangs of 8/20 and 5/20. The body must
    // not be empty, as its length is the divisor.
    return {{std::max(body.start - extended.start - tolerance, 0), body.Length()},
        {std::max(extended.end - body.end - tolerance, 0), body.Length()}};
}

// On the line through both points, as far as there are qualities.
CQuality extrapolateQuality(const rational& x0, int q0, const rational& x1, int q1, const rational& x)
{
    const long long value = Vtl::InterpolateLinear(x0, q0, x1, q1, x).Truncate();
    return CQuality(static_cast<int>(std::clamp<long long>(value, 0, CQuality::BestQuality.Value())));
}

}

CSInterval GetBodyRange(const CLineDocumentModelObject& line)
{
    const CSRect& rect = line.GetRect();
    // A line less than twice as wide as high doesn't use its own range; all its rows count as
    // body.
    return rect.Width() >= 2 * rect.Height() ? line.GetRange() : GetRows(rect);
}

CSInterval GetExtendedRange(const CLineDocumentModelObject& line)
{
    const CSInterval body = GetBodyRange(line);
    CSInterval extended = body;
    for (const auto& word : line.GetFragments()) {
        const CSInterval rows = GetRows(word->GetRect());
        // A word must share over a third of the body, 11 rows of 30, so a stray mark above or
        // below doesn't stretch the range. The comparison is with the body and not the growing
        // range, so the order of words doesn't matter.
        if (3 * GetOverlap(rows, body) > body.Length())
            extended = GetHull(extended, rows);
    }
    return extended;
}

CLineShapeStatistics::CLineShapeStatistics(const CLineObjects& lines, int resolution)
    : tolerance(std::max(resolution / 150, 1))
{
    Vtl::CArray<rational> overhangs;
    for (const auto& line : lines) {
        const CSInterval body = GetBodyRange(*line);
        if (line->GetQuality() < minSampleQuality || line->GetRect().Width() < minSampleWidthInBodies * body.Length())
            continue;
        const auto [above, below] = measureOverhangs(body, GetExtendedRange(*line));
        overhangs.Add(above);
        overhangs.Add(below);
    }
    Vtl::QuickSort(overhangs);

    const int count = overhangs.Size();
    // Each line gives two overhangs, so up to three lines keep their greatest value, four or five
    // lose one, and more lose two.
    const int outliers = count < 7 ? 0 : count < 11 ? 1 : 2;
    if (count > 0)
        greatestOverhang = overhangs[count - 1 - outliers];
    // One sampled line gives a trust of 102, five lines give 466.
    trust = extrapolateQuality(2, 102, 20, 921, count);
}

CQuality CLineShapeStatistics::joinQuality(
    const CLineDocumentModelObject& a, const CLineDocumentModelObject& b, bool isStrict) const
{
    const CSInterval bodyOfA = GetBodyRange(a), bodyOfB = GetBodyRange(b);
    const CSInterval commonBody = GetIntersection(bodyOfA, bodyOfB);
    if (commonBody.IsEmpty())
        return CQuality::WorstQuality;

    const CSInterval extendedA = GetExtendedRange(a), extendedB = GetExtendedRange(b);
    const COverhangs ofA = measureOverhangs(bodyOfA, extendedA), ofB = measureOverhangs(bodyOfB, extendedB);
    // Bodies at 100 to 120 and 110 to 130 share only 10 rows, and with nothing beyond them the
    // joined overhangs are 10/10 each, or 8/10 with a tolerance of 2. Misaligned lines thus show
    // up even when neither has an overhang of its own.
    const COverhangs joined = measureOverhangs(commonBody, GetHull(extendedA, extendedB), tolerance);
    return overhangQuality(joined.Above, std::max(ofA.Above, ofB.Above), isStrict) *
           overhangQuality(joined.Below, std::max(ofA.Below, ofB.Below), isStrict);
}

CQuality CLineShapeStatistics::overhangQuality(
    const rational& overhang, const rational& ownOverhang, bool isStrict) const
{
    // An overhang of 5/4 of the body gives 665, and one of 2 gives 205.
    const CQuality inAnyFont = extrapolateQuality(1, 819, {3, 2}, 512, overhang);
    if (!isStrict)
        return inAnyFont;
    const rational usual = std::max(ownOverhang, greatestOverhang);
    const CQuality inTheseLines = CalculateDescendingQuality(overhang, usual * rational(95, 100), usual * 2);
    // The fewer lines were sampled, the more the general rule decides. Trust is clamped to the
    // best quality, so the second weight can't be negative.
    return CQuality::CombineQualities(
        inTheseLines, trust.Value(), inAnyFont, CQuality::BestQuality.Value() - trust.Value());
}

}
