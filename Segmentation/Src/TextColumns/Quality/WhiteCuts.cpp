#include "TextColumns/Quality/ColumnCuts.h"
#include "TextColumns/Quality/WhiteDividerJudge.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

// How surely white gaps divide a column. Where several of them run through the same lines, only the best one counts
// there.

namespace Velmora {

namespace {

// The dividers of a text. No two of them overlap.
class CWhiteDividers {
public:
    explicit CWhiteDividers(const CLineObjects& lines) : lines(lines) {}

    // Where two dividers overlap, the worse one loses these lines.
    void Add(const CWhiteDivider& divider);
    const Vtl::CArray<CWhiteDivider>& Get() const { return dividers; }

private:
    std::optional<CWhiteDivider> cut(CWhiteDivider& divider, const CWhiteDivider& better) const;
    CWhiteDivider shorten(const CWhiteDivider& divider, int firstLine, int lastLine) const;

    const CLineObjects& lines;
    Vtl::CArray<CWhiteDivider> dividers;
};

bool hasLines(const CWhiteDivider& divider)
{
    return divider.FirstLine <= divider.LastLine;
}

bool overlap(const CWhiteDivider& a, const CWhiteDivider& b)
{
    return Intersects(a.Columns, b.Columns) && a.FirstLine <= b.LastLine && b.FirstLine <= a.LastLine;
}

void CWhiteDividers::Add(const CWhiteDivider& divider)
{
    Vtl::CArray<CWhiteDivider> pieces{divider};
    while (!pieces.empty()) {
        CWhiteDivider piece = pieces.back();
        pieces.pop_back();
        for (int i = dividers.Size() - 1; i >= 0 && hasLines(piece); --i) {
            if (!overlap(piece, dividers[i]))
                continue;
            if (piece.Quality < dividers[i].Quality) {
                if (const auto secondPiece = cut(piece, dividers[i]))
                    pieces.Add(*secondPiece);
            } else {
                if (const auto secondPiece = cut(dividers[i], piece))
                    dividers.Add(*secondPiece);
                if (!hasLines(dividers[i]))
                    dividers.DeleteAt(i);
            }
        }
        if (hasLines(piece))
            dividers.Add(piece);
    }
}

// Leaves what is above the better one, and answers what is below it; if there is only one of both, it stays.
std::optional<CWhiteDivider> CWhiteDividers::cut(CWhiteDivider& divider, const CWhiteDivider& better) const
{
    const CWhiteDivider above = shorten(divider, divider.FirstLine, better.FirstLine - 1);
    const CWhiteDivider below = shorten(divider, better.LastLine + 1, divider.LastLine);
    divider = hasLines(above) ? above : below;
    return hasLines(above) && hasLines(below) ? std::optional(below) : std::nullopt;
}

// A piece of a divider is weaker than the whole: half as strong if nearly all of it is left.
CWhiteDivider CWhiteDividers::shorten(const CWhiteDivider& divider, int firstLine, int lastLine) const
{
    CWhiteDivider result = divider;
    result.FirstLine = firstLine;
    result.LastLine = lastLine;
    const auto getHeight = [&](const CWhiteDivider& part) {
        return lines[part.LastLine]->GetBottom() - lines[part.FirstLine]->GetTop();
    };
    if (hasLines(result)) {
        result.Quality =
            CQuality::CombineQualities(divider.Quality, getHeight(divider), CQuality::WorstQuality, getHeight(result));
    }
    return result;
}

// Gaps much wider than a line is high that run through the whole text, where the page knows of none.
Vtl::CArray<CWhiteSeparator> findWideGaps(const CTextColumnDescription& text, const CPageContent& content)
{
    const int maxSpace = 5 * text.LineHeight;
    CIntervals words;
    for (const auto& line : text.Lines) {
        CIntervals wordsOfLine;
        for (const auto& fragment : line->GetFragments())
            wordsOfLine.Add(GetColumns(fragment->GetRect()));
        UniteCloseIntervals(wordsOfLine, maxSpace); // so that there are few to sort
        words.AppendArray(wordsOfLine);
    }
    IntervalsSortAndUniteClose(words, maxSpace);
    Vtl::CArray<CWhiteSeparator> gaps;
    for (const CSInterval gap : GetIntervalsGaps(words)) {
        const CSRect rect(gap.start, text.Rect.top, gap.end, text.Rect.bottom);
        if (!HasObjectsInRect(*content.WhiteSeparators[1], rect))
            gaps.emplace_back(rect, /*isVertical*/ true, CQuality::BestQuality);
    }
    return gaps;
}

}

CQuality RateWhiteCuts(const CTextColumnDescription& text, const Corvaine::IPageObjects& page)
{
    const CPageContent& content = *page.GetContent();
    const CWhiteDividerJudge judge(text, page);
    CWhiteDividers dividers(text.Lines);
    const auto addGap = [&](const CWhiteSeparator& gap) {
        if (const auto divider = judge.Judge(gap))
            dividers.Add(*divider);
    };
    for (const CWhiteSeparator* gap : CollectObjectsInRect(*content.WhiteSeparators[1], text.Rect))
        addGap(*gap);
    if (text.LineHeight > 0) {
        for (const CWhiteSeparator& gap : findWideGaps(text, content))
            addGap(gap);
    }
    for (const auto& gap : text.WhiteSeparators) {
        if (Intersects(gap->GetRect(), text.Rect))
            addGap(*gap);
    }

    CQuality quality = CQuality::BestQuality;
    for (const CWhiteDivider& divider : dividers.Get())
        quality = quality * !divider.Quality;
    return quality;
}

}
