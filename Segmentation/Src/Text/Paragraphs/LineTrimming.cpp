/*
 * Tests whether a line meets one or both edges of a text, if need be without tiny fragments at its
 * ends. FitLineToEdge takes such specks off one by one, working on copies, until the line ends
 * where it should or no speck is found. FitLineToEdges tests the two sides separately and then
 * joins their cuts. The given line stays as it is.
 */
#include "Text/Paragraphs/LineTrimming.h"

#include "Toolset/Src/Numbers/Units.h"

#include <climits>

namespace Velmora::Paragraphs {

namespace {

using CFragments = CLineDocumentModelObject::CFragments;
using CFragmentPtr = CFragments::value_type;

constexpr int maxSpeckSizeInPoints = 2;

// Negative for what stays inside the edge.
int getOverhang(const CSRect& rect, TSide side, int x)
{
    return side == S_Left ? x - rect.left : rect.right - x;
}

// The outermost fragment, if it is tiny, sticks out clearly, and the line ends closer to the edge without it; else
// null.
CFragmentPtr findSpeck(const CLineDocumentModelObject& line, TSide side, int x, int tolerance)
{
    const int overhang = getOverhang(line.GetRect(), side, x);
    // With a tolerance of 9, an overhang of 4 is too little and 5 is enough. A line's only
    // fragment is not a speck, as nothing would remain.
    if (overhang <= 0 || 2 * overhang < tolerance || line.GetFragments().Size() < 2)
        return nullptr;

    CFragmentPtr outermost;
    int nextOverhang = INT_MIN;
    for (const auto& fragment : line.GetFragments()) {
        const int own = getOverhang(fragment->GetRect(), side, x);
        // A second fragment that reaches just as far counts as the next one. Cutting the first
        // would then gain nothing, and the test at the end rejects it.
        if (own == overhang && outermost == nullptr)
            outermost = fragment;
        else
            nextOverhang = std::max(nextOverhang, own);
    }
    const int maxSize = PointsToPixels(maxSpeckSizeInPoints, line.GetSource()->GetContent()->GetResolution());
    const CSRect& rect = outermost->GetRect();
    // If the line sticks out by 10, a next fragment that ends 4 inside the edge allows the cut,
    // one that ends 12 inside does not.
    return std::abs(nextOverhang) < overhang && std::max(rect.Width(), rect.Height()) <= maxSize ? outermost : nullptr;
}

// None if what is left is no line.
template<class TPredicate>
CLineFit cutFragments(const CLineDocumentModelObject& line, const TPredicate& isCut)
{
    CLineTrim trim{.Line = line.CreateEmptyCopy()};
    for (const auto& fragment : line.GetFragments()) {
        if (isCut(fragment))
            trim.CutFragments.Add(fragment);
        else
            trim.Line->AddFragment(fragment);
    }
    if (trim.CutFragments.Size() == line.GetFragments().Size())
        return std::nullopt;
    // The copy has to be calculated before its quality can be asked for.
    trim.Line->Calculate(line.IsPositionCheckOff());
    if (trim.Line->GetQuality() <= CQuality::WorstQuality)
        return std::nullopt;
    return trim;
}

}

CLineFit FitLineToEdge(const CLineDocumentModelObject& line, TSide side, int x, int tolerance)
{
    CLineTrim trim;
    const CLineDocumentModelObject* rest = &line;
    // The search goes on in the shortened copy, since another speck may have been behind the
    // first.
    for (CFragmentPtr speck; (speck = findSpeck(*rest, side, x, tolerance)) != nullptr;) {
        if (line.GetSource()->IsSourceImagePhoto())
            return std::nullopt;
        const CLineFit shorter = cutFragments(*rest, [&](const CFragmentPtr& fragment) { return fragment == speck; });
        if (!shorter)
            return std::nullopt;
        trim.CutFragments.Add(speck);
        trim.Line = shorter->Line;
        rest = &*trim.Line;
    }
    if (std::abs(getOverhang(rest->GetRect(), side, x)) >= tolerance)
        return std::nullopt;
    return trim;
}

CLineFit FitLineToEdges(const CLineDocumentModelObject& line, int left, int right, int tolerance)
{
    const CLineFit atLeft = FitLineToEdge(line, S_Left, left, tolerance);
    if (!atLeft)
        return std::nullopt;
    const CLineFit atRight = FitLineToEdge(line, S_Right, right, tolerance);
    // A side without a copy needed no cut, so the other side's result holds for both.
    if (!atRight || atLeft->Line == nullptr)
        return atRight;
    if (atRight->Line == nullptr)
        return atLeft;
    // Each copy lacks the specks of one side only, so a new one is made from the whole line
    // without either.
    return cutFragments(line, [&](const CFragmentPtr& fragment) {
        return std::ranges::count(atLeft->CutFragments, fragment) > 0 ||
               std::ranges::count(atRight->CutFragments, fragment) > 0;
    });
}

}
