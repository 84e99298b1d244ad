// Where a cut goes through a block of text, noise at the page's edge may have joined the text's lines, or the cut may
// have taken the ends of the lines. So the lines are looked at as the block has them: which of their words were
// dropped, and whether these stand in the line as words do.

#include "Comparison/Shadows/CutText.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

using CWord = const CWordFragment*;

// One half of a band across the page, into which the dropped part of a block reaches.
class CTextHalf {
public:
    // The region lies on the page where the text runs in rows. The half ends at innerEdge towards the page's middle.
    CTextHalf(const CShadowCut& cut, const CTextJudge& judge, const CFoundTextBlock& text, const Image::IRegion& region,
        int innerEdge)
        : cut(cut),
          judge(judge),
          text(text),
          page(*cut.GetReadingPage(IsVerticalText(text))),
          region(region),
          innerEdge(innerEdge)
    {
    }

    // Above 0: it holds text, down to -31.
    int Score(const CExtractedLines& found) const
    {
        constexpr int minScore = -31;
        long long looseArea = 0;
        for (const auto& word : found.LeftoverFragments) {
            if (region.IntersectsRect(word->GetRect()))
                looseArea += GetArea(word->GetRect());
        }
        long long score = -7 * looseArea / (1LL * cut.TextHeight * cut.TextHeight);
        for (const auto& line : found.Lines) {
            if (region.IntersectsRect(line->GetRect()))
                score += scoreLine(*line);
        }
        return static_cast<int>(std::max<long long>(score, minScore));
    }

private:
    int scoreLine(const CLineDocumentModelObject& line) const
    {
        Vtl::CArray<CWord> dropped, kept;
        int droppedLength = 0, keptLength = 0;
        for (const CWord word : line.GetFragments()) {
            const bool isDropped = region.IntersectsRect(word->GetRect());
            (isDropped ? dropped : kept).Add(word);
            (isDropped ? droppedLength : keptLength) += word->GetRect().Width();
        }
        if (region.ContainsRect(line.GetRect()) || keptLength <= droppedLength) {
            const CRegionPtr part = GetIntersection(region, line.GetRect());
            return -judge.ScoreNoise(page, *part, text.IsInverted);
        }
        return scoreWords(dropped, kept, line);
    }

    int scoreWords(
        const Vtl::CArray<CWord>& dropped, const Vtl::CArray<CWord>& kept, const CLineDocumentModelObject& line) const
    {
        constexpr int wordScore = 32, noiseScore = -3, maxGapInHeights = 3;
        const int height = line.GetHeight();
        if (dropped.empty())
            return 0;
        if (!isTableOfContents() &&
            GetHorzGap(GetBoundingRect(dropped), GetBoundingRect(kept)) > maxGapInHeights * height)
            return noiseScore;

        const auto isMark = [&](const CWord word) {
            return word->PunctuationQuality > 512 && (word->TextQuality < 384 || word->GetRect().Height() < height / 2);
        };
        if (dropped.Size() == 1 && isMark(dropped[0])) {
            const CSRect& mark = dropped[0]->GetRect();
            if (std::abs(GetCenterX(mark) - innerEdge) <= height)
                return 1;
            // In the middle third of the line's height it may be a dash.
            const int center = GetCenterY(mark), top = line.GetTop(), bottom = line.GetBottom();
            return center > (2 * top + bottom) / 3 && center < (2 * bottom + top) / 3 ? wordScore : noiseScore;
        }
        int score = 0;
        bool hasWords = false;
        for (const CWord word : dropped) {
            if (isMark(word))
                continue;
            hasWords = true;
            if (standsInLine(word->GetRect(), line))
                score += wordScore;
            else if (word->GetRect().top <= line.GetBottom() - height / 4 ||
                     word->GetRect().bottom <= line.GetBottom() + 1)
                score += noiseScore;
        }
        return hasWords ? score : noiseScore;
    }

    bool standsInLine(const CSRect& word, const CLineDocumentModelObject& line) const
    {
        const int height = line.GetHeight(), step = height / 6;
        return word.top < line.GetTop() + 2 * step && word.top > line.GetTop() - height - 1 &&
               word.bottom > line.GetBottom() - (isTableOfContents() ? 2 : 1) * step &&
               word.bottom < line.GetBottom() + height;
    }

    // Its page numbers stand far from the rest of the line.
    bool isTableOfContents() const { return text.Kind == FTK_TableOfContents; }

    const CShadowCut& cut;
    const CTextJudge& judge;
    const CFoundTextBlock& text;
    const Corvaine::IPageObjects& page;
    const Image::IRegion& region;
    const int innerEdge;
};

// What was dropped at the sides of the kept part, in the rows of that part. Above 0: it is text.
int scoreHalves(
    const CShadowCut& cut, const CTextJudge& judge, const CFoundTextBlock& text, const Image::IRegion& dropped)
{
    constexpr int unreadableScore = -2;
    const bool isVertical = IsVerticalText(text);
    const Corvaine::IPageObjects* page = cut.GetReadingPage(isVertical);
    if (page == nullptr)
        return unreadableScore;

    const CSInterval band = GetExtentAcross(cut.KeptRect, isVertical);
    const CSInterval extent = GetExtentAlong(cut.ContentRect, isVertical);
    int score = 0;
    for (const bool isFirst : {true, false}) {
        const CSInterval half =
            isFirst ? CSInterval(extent.start, GetCenter(extent)) : CSInterval(GetCenter(extent), extent.end);
        const CRegionPtr region =
            cut.ToReadingPage(*GetIntersection(dropped, MakeRect(half, band, isVertical)), isVertical);
        if (region->IsEmpty())
            continue;
        const CExtractedLines& found =
            judge.Read(*page, *cut.ToReadingPage(text.GetRegion(), isVertical), text.IsInverted);
        const CSRect rect = GetRegionRect(*region);
        score += CTextHalf(cut, judge, text, *region, isFirst ? rect.right : rect.left).Score(found);
    }
    return score;
}

// Long rules at the edge of a page are rather its border than part of a text.
int scoreSeparatorsAlongText(
    const CShadowCut& cut, const CSeparatorVariants& separators, const Image::IRegion& textRegion)
{
    constexpr int maxLength = 31;
    int score = 0;
    for (const CSeparatorVariant& separator : separators) {
        const CSRect& rect = separator.GetRect();
        if (textRegion.ContainsRect(rect)) {
            const int length = GetExtentAlong(rect, separator.IsVertical()).Length();
            score += std::min(length / cut.FromPoints(4), maxLength) / 16;
        } else {
            const CSRect common = GetRegionRect(*GetIntersection(textRegion, rect));
            const int length = GetExtentAlong(common, separator.IsVertical()).Length();
            score += std::min(length / cut.FromPoints(3), maxLength) / 4;
        }
    }
    return score;
}

CSeparatorVariants collectDroppedRules(const CShadowCut& cut, const Image::IRegion& dropped)
{
    CSeparatorVariants rules = CollectDroppedSeparators(cut, dropped, false, SK_Ruled);
    rules.AppendArray(CollectDroppedSeparators(cut, dropped, true, SK_Ruled));
    return rules;
}

bool isDrawnBy(const CSplitPoint& line, CSeparatorVariant rule)
{
    constexpr int tolerance = 2; // pixels
    const bool isVertical = rule.IsVertical();
    const CSInterval thickness = GetExtentAcross(rule.GetRect(), isVertical);
    const CSInterval extent = GetExtentAlong(rule.GetRect(), isVertical);
    const CSInterval lineThickness = line.GetExtentAcross();
    return lineThickness.start <= thickness.start + tolerance && thickness.end - tolerance <= lineThickness.end &&
           GetOverlap(line.GetExtentAlong(), extent) > 3 * extent.Length() / 4;
}

// Whether it parts two rows or columns. A frame may as well be the edge of a shadow.
bool isRuleInTable(const CFoundTableGrid& grid, CSeparatorVariant rule)
{
    return std::ranges::any_of(
        grid.GetSplitPoints(rule.IsVertical()), [&](const CSplitPoint* line) { return isDrawnBy(*line, rule); });
}

}

bool IsVerticalText(const CFoundTextBlock& text)
{
    return text.IsVertical || text.Orientation->Direction == 1;
}

int ScoreTextAsNoise(
    const CShadowCut& cut, const CTextJudge& judge, const Image::IRegion& region, const CFoundTextBlock& text)
{
    constexpr int unreadableScore = -4;
    const bool isVertical = IsVerticalText(text);
    const Corvaine::IPageObjects* page = cut.GetReadingPage(isVertical);
    return page != nullptr ? judge.ScoreNoise(*page, *cut.ToReadingPage(region, isVertical), text.IsInverted)
                           : unreadableScore;
}

int ScoreCutText(
    const CShadowCut& cut, const CTextJudge& judge, const CFoundTextBlock& text, const Image::IRegion& dropped)
{
    int score = scoreSeparatorsAlongText(cut, collectDroppedRules(cut, dropped), text.GetRegion()) -
                scoreHalves(cut, judge, text, dropped);
    const CSRect &kept = cut.KeptRect, &content = cut.ContentRect;
    for (const CSRect& strip : {CSRect(content.left, content.top, content.right, kept.top),
             CSRect(content.left, kept.bottom, content.right, content.bottom)}) {
        const CRegionPtr part = GetIntersection(dropped, strip);
        if (!part->IsEmpty())
            score += ScoreTextAsNoise(cut, judge, *part, text);
    }
    return score;
}

int ScoreCutTable(
    const CShadowCut& cut, const CTextJudge& judge, const CFoundTableBlock& table, const Image::IRegion& dropped)
{
    constexpr int ruleScore = 31;
    const auto rulesCount = std::ranges::count_if(collectDroppedRules(cut, dropped),
        [&](CSeparatorVariant rule) { return isRuleInTable(table.GetGrid(), rule); });
    return judge.ScoreNoise(cut.Page, dropped, /*isInverted*/ false) - ruleScore * static_cast<int>(rulesCount);
}

CSeparatorVariants CollectDroppedSeparators(
    const CShadowCut& cut, const Image::IRegion& dropped, bool isVertical, CSeparatorKinds kinds)
{
    CSeparatorVariants separators =
        CollectSeparatorVariantsInRect(cut.Content, GetRegionRect(dropped), isVertical, kinds);
    std::erase_if(
        separators, [&](CSeparatorVariant separator) { return !RegionIntersects(dropped, separator.GetSeparator()); });
    return separators;
}

}
