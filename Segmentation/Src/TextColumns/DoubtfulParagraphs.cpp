/*
 * Picks the paragraphs that should leave a column and returns them; the column itself isn't
 * changed. The members are visited from the last to the first, and each paragraph gets a verdict:
 * first by whether its line looks like text, then by its height and its place in the column.
 * Rejected paragraphs leave a working list at once, so later verdicts no longer see them as
 * neighbours. Low lines wait until all others are judged, because they are measured against the
 * area that the kept paragraphs cover.
 */
#include "TextColumns/DoubtfulParagraphs.h"

#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

// A line that no rule of the paragraphs builder placed stays if it surely is text. Otherwise it stays inside the
// column, and at its ends if it keeps to the edges and to the other members. Lines that are too low for this column may
// be notes or ruby between the others, on pages that have such.

namespace Velmora {

namespace {

// What a line looks like when it is text.
class CTextLineJudge {
public:
    CTextLineJudge(int languageGroup, int resolution)
        : languageGroup(languageGroup),
          isSpecialLanguage(Glossaro::IsSpecialLanguageGroup(languageGroup)),
          minHeight(PointsToPixels(4, resolution)),
          minQuality(isSpecialLanguage ? 307 : 454)
    {
    }

    bool IsSurelyText(const CLineDocumentModelObject& line) const;

private:
    CQuality rateWords(const CLineDocumentModelObject& line) const;
    CQuality ratePlaces(const CLineDocumentModelObject& line) const;
    CQuality rateOverlaps(const CLineDocumentModelObject& line) const;
    static bool isWord(const CWordFragment& fragment) { return fragment.PunctuationQuality <= 512; }

    const int languageGroup;
    // Must stay declared before minQuality, whose initial value depends on it: members are
    // initialised in the order of their declaration.
    const bool isSpecialLanguage;
    // Four points, about 17 pixels at 300 dpi.
    const int minHeight;
    const CQuality minQuality;
};

bool CTextLineJudge::IsSurelyText(const CLineDocumentModelObject& line) const
{
    const CSRect& rect = line.GetRect();
    // Either sign is enough on its own: such a line passes even if it is lower than minHeight.
    if (line.IsNumeralLine() ||
        std::ranges::any_of(line.GetFragments(), [](const auto& fragment) { return fragment->XInfo != nullptr; }))
        return true;
    if (rect.Height() < minHeight)
        return false;
    // Has to come before ratePlaces: a line without words gets the worst quality and ends here, so
    // ratePlaces has at least one word to combine.
    const CQuality words = rateWords(line);
    if (words < minQuality)
        return false;
    const CQuality places = ratePlaces(line);
    return places >= minQuality && places * words *
                                           CalculateAscendingQuality(rect.Width(), rect.Height(), 2 * rect.Height()) *
                                           rateOverlaps(line) >=
                                       minQuality;
}

// The worst if marks take more than a small part.
CQuality CTextLineJudge::rateWords(const CLineDocumentModelObject& line) const
{
    const CQuality minMarkQuality(isSpecialLanguage ? 409 : 275);
    Vtl::CArray<CQualityPerPiece> words;
    long long goodArea = 0, badArea = 0;
    for (const auto& fragment : line.GetFragments()) {
        const long long area = GetArea(fragment->GetRect());
        if (isWord(*fragment)) {
            words.Add({fragment->TextQuality, static_cast<int>(area)});
            goodArea += area;
        } else if (fragment->TextQuality > minMarkQuality) {
            // A well-recognized mark counts mostly as good: an area of 100 adds 80 to the good and
            // 20 to the bad. Alone it still fails below, as 20 is more than a fifth of 80.
            goodArea += 4 * area / 5;
            badArea += area / 5;
        } else {
            badArea += area;
        }
    }
    // With words of area 500 and poor marks of area 100 the line fails, since 100 reaches 500 / 5;
    // with 99 it passes. Marks affect only this limit, not the combined quality, which comes from
    // the words.
    return words.empty() || badArea >= goodArea / 5 ? CQuality::WorstQuality : CQuality::CombineQualities(words);
}

// The words reach about as far up and down as letters do.
CQuality CTextLineJudge::ratePlaces(const CLineDocumentModelObject& line) const
{
    using CBand = CLineDocumentModelObject::CBand;
    static const CBand top(-1, {-1, 2}, {3, 2}, 2), bottom(-2, {-3, 2}, {1, 2}, 1);
    static const CBand burmeseTop({-23, 10}, {-3, 2}, {3, 2}, 2), burmeseBottom(-2, {-3, 2}, {3, 2}, {23, 10});
    const bool isBurmese = languageGroup == Glossaro::LG_Burmese;
    Vtl::CArray<CQualityPerPiece> places;
    for (const auto& fragment : line.GetFragments()) {
        if (isWord(*fragment)) {
            // Weighted by area, so a large word counts for more than a small one. Marks take no
            // part.
            places.Add(
                {line.CalculateFitQuality(*fragment, isBurmese ? burmeseTop : top, isBurmese ? burmeseBottom : bottom),
                    static_cast<int>(GetArea(fragment->GetRect()))});
        }
    }
    return CQuality::CombineQualities(places);
}

// Adds up how far words cover each other horizontally and compares the sum with the width of the
// line. Hieroglyphic languages are exempt.
CQuality CTextLineJudge::rateOverlaps(const CLineDocumentModelObject& line) const
{
    if (Glossaro::IsHieroglyphicLanguageGroup(languageGroup))
        return CQuality::BestQuality;
    int overlap = 0;
    const auto& fragments = line.GetFragments();
    for (auto word = fragments.begin(); word != fragments.end(); ++word) {
        const CSRect& rect = (*word)->GetRect();
        // Relies on the fragments being sorted by their left edge: the first one that starts at or
        // beyond the right edge of this word ends the search.
        for (auto next = word + 1; next != fragments.end() && (*next)->GetRect().left < rect.right; ++next) {
            if (isWord(**word) && isWord(**next))
                overlap += GetHorzOverlap(rect, (*next)->GetRect());
        }
    }
    const int width = line.GetRect().Width();
    const int maxOverlap = Glossaro::IsRichDiacriticsLanguageGroup(languageGroup) ? width : width / 10;
    // At least 1, so that the ramp keeps a length when the line is narrower than 10 pixels.
    return CalculateDescendingQuality(overlap, 0, std::max(maxOverlap, 1));
}

// KeepInside is provisional: the line stays only if it turns out to lie within the area of the
// kept paragraphs.
enum class TVerdict { Keep, KeepInside, Remove };

// Made for one pass over one column, since FindDoubtful uses up the working list. The column is
// held by reference and must outlive the check.
class CParagraphsCheck {
public:
    CParagraphsCheck(const CTextColumnDocumentModelObject& column, bool allowSmallLines);

    CDocumentModelObjects FindDoubtful();

private:
    TVerdict judge(const CParagraphDocumentModelObject& paragraph) const;
    bool isInPlace(const CSRect& rect) const;
    int getDistanceToNeighbour(const CSRect& rect) const;
    int getFirstLineIndent() const;
    bool isCrossedBySeparator(const CSRect& rect) const;

    const CTextColumnDocumentModelObject& column;
    const CPageContent& content;
    const int languageGroup;
    const bool allowSmallLines;
    const CTextLineJudge textLineJudge;
    // The indent is computed by a method that reads column, so column must be declared before it.
    // A lineHeight of -1 means that it is unknown.
    const int lineHeight, firstLineIndent;
    CDocumentModelObjects objects; // those that aren't removed so far
};

// Small lines are considered only in hieroglyphic languages, whatever the caller allows.
CParagraphsCheck::CParagraphsCheck(const CTextColumnDocumentModelObject& column, bool allowSmallLines)
    : column(column),
      content(*column.GetSource()->GetContent()),
      languageGroup(column.GetSource()->GetLanguageInfo()->GetLanguageGroup()),
      allowSmallLines(allowSmallLines && Glossaro::IsHieroglyphicLanguageGroup(languageGroup)),
      textLineJudge(languageGroup, content.GetResolution()),
      lineHeight(column.GetMeanLineHeight()),
      firstLineIndent(getFirstLineIndent()),
      objects(column.GetObjects())
{
}

CDocumentModelObjects CParagraphsCheck::FindDoubtful()
{
    CDocumentModelObjects removed, smallLines;
    CSRect keptRect;
    // Backwards, so that deleting a member doesn't shift those still to be visited. A paragraph is
    // thus judged without the rejected ones after it, while those before it still count as
    // neighbours.
    for (int i = objects.Size() - 1; i >= 0; --i) {
        const auto object = objects[i];
        if (object->GetType() != DMOT_Paragraph)
            continue;
        const TVerdict verdict = judge(*Vtl::CheckedCast<CParagraphDocumentModelObject>(&*object));
        if (verdict == TVerdict::Keep) {
            keptRect |= object->GetRect();
        } else if (verdict == TVerdict::KeepInside) {
            // It stays in objects, so it can still serve as a neighbour for the lines judged after
            // it.
            smallLines.Add(object);
        } else {
            removed.Add(object);
            objects.DeleteAt(i);
        }
    }
    // Leaves room for one more line above and below: a line height of 30 and a gap of 10 add 40
    // pixels at each end. Nothing is added at the sides.
    if (lineHeight != -1 && column.GetMeanInterlineGap() != -1)
        keptRect = Inflated(keptRect, 0, lineHeight + column.GetMeanInterlineGap());
    for (const auto& object : smallLines) {
        if (!Contains(keptRect, object->GetRect()))
            removed.Add(object);
    }
    return removed;
}

TVerdict CParagraphsCheck::judge(const CParagraphDocumentModelObject& paragraph) const
{
    if (paragraph.GetOrigin() != TParagraphOrigin::Leftover || paragraph.GetLines().Size() > 1 ||
        textLineJudge.IsSurelyText(*paragraph.GetLines().front()))
        return TVerdict::Keep;
    const CSRect& rect = paragraph.GetRect();
    // With a line height of 30 this is 20: a paragraph with lines of 20 is judged by its place,
    // one of 19 can stay only as a small line.
    const int minSize = 2 * lineHeight / 3;
    if (lineHeight == -1 || paragraph.GetLineHeight() >= minSize)
        return isInPlace(rect) ? TVerdict::Keep : TVerdict::Remove;
    // The width has to reach the same minimum, which keeps out specks that are both low and
    // narrow.
    return allowSmallLines && rect.Width() >= minSize && !isCrossedBySeparator(rect) ? TVerdict::KeepInside
                                                                                     : TVerdict::Remove;
}

bool CParagraphsCheck::isInPlace(const CSRect& rect) const
{
    const int left = column.GetTextLeft(), right = column.GetTextRight();
    if (rect.left >= right || rect.right <= left)
        return false;
    // A line that touches neither the top nor the bottom of the column lies inside it and needs no
    // further test.
    if (rect.top != column.GetRect().top && rect.bottom != column.GetRect().bottom)
        return true;
    const int margin = 2 * lineHeight;
    // With a line height of 30, a text from 100 to 500 and an indent of -20, the line must lie
    // between 20 and 560 and at most 300 from its neighbour. A positive indent doesn't move the
    // left limit. If there is no neighbour, the distance of -1 passes; an unknown line height
    // fails.
    return lineHeight != -1 && rect.right <= right + margin &&
           rect.left >= std::min(left, left + firstLineIndent) - margin &&
           getDistanceToNeighbour(rect) <= 10 * lineHeight;
}

// To the nearest member above or below; -1: there is none.
int CParagraphsCheck::getDistanceToNeighbour(const CSRect& rect) const
{
    int distance = -1;
    for (const auto& object : objects) {
        // The line itself is still in the list; it has no positive gap to itself and is passed
        // over, as are members that share rows with it.
        if (const int gap = GetVertGap(object->GetRect(), rect); gap > 0)
            distance = MinIgnoringUndefined(distance, gap);
    }
    return distance;
}

int CParagraphsCheck::getFirstLineIndent() const
{
    Vtl::CArray<CWeightedValue> indents;
    // Read from the column, because this runs in the constructor before objects is filled.
    for (const auto& object : column.GetObjects()) {
        if (object->GetType() != DMOT_Paragraph)
            continue;
        const auto& paragraph = *Vtl::CheckedCast<CParagraphDocumentModelObject>(&*object);
        if (paragraph.GetOrigin() == TParagraphOrigin::Body)
            indents.Add({paragraph.GetFirstLineIndent(), paragraph.GetLines().Size()});
    }
    // Weighted by lines, so a long paragraph counts for more than several short ones. Without body
    // paragraphs the indent is taken as 0.
    return !indents.empty() ? GetWeightedMedian(std::move(indents)) : 0;
}

// A rule in either direction is enough to refuse a low line.
bool CParagraphsCheck::isCrossedBySeparator(const CSRect& rect) const
{
    return HasSeparatorsInRect(content, rect, /*isVertical*/ false, SK_Ruled) ||
           HasSeparatorsInRect(content, rect, /*isVertical*/ true, SK_Ruled);
}

}

CDocumentModelObjects FindDoubtfulParagraphs(const CTextColumnDocumentModelObject& column, bool allowSmallLines)
{
    return CParagraphsCheck(column, allowSmallLines).FindDoubtful();
}

}
