/*
 * Tests whether part of a table is a block of figures and, to do so, refines its columns and cuts
 * its text. The calls build on each other: white gaps first complete the columns, the lines are
 * then cut at these columns, and the last test measures the cut lines against the same rows and
 * columns. Lines outside the body go through uncut, as their word lengths are the yardstick for
 * those inside. The object holds just lent parameters and a fixed rectangle, so results pass
 * between the steps through the arguments.
 */
#include "TableStructures/Generators/DigitBody.h"

#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "TableGrid/SplitPoints/SplitPointMerging.h"
#include "TableGrid/SplitPoints/TableSplitPointsFilter.h"
#include "TableGrid/SplitPoints/VertTableSplitPointsExtractor.h"
#include "TableGrid/TableText.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

void CDigitBody::AddWhiteGaps(const Vtl::CPtr<CSplitPoint>& titlesBoundary, CSplitPoints& columns) const
{
    // The boundary must be an element of the columns: the gap that replaces it is dropped from the
    // gaps either way, so with a foreign boundary it would be lost.
    CSplitPoints gaps = CTableSplitPointsFilter(params).FilterVert(findWhiteGaps());
    // A gap that overlaps two columns or more can't be matched to a single one, so it goes before
    // anything is merged.
    std::erase_if(gaps, [&](const auto& gap) { return CountOverlappingSplitPoints(*gap, columns, 1) > 1; });
    if (titlesBoundary != nullptr) {
        if (const auto gap = FindSingleOverlappingSplitPoint(*titlesBoundary, gaps, 1)) {
            std::ranges::replace(columns, titlesBoundary, gap);
            std::erase(gaps, gap);
        }
    }
    // On a textured ground this test is skipped, so there gaps stay even where words reach into
    // them.
    if (!params.HasTextureArea)
        std::erase_if(gaps, [&](const auto& gap) { return isOccupiedByText(gap->GetRect(), *params.Lines); });
    columns.AppendArray(gaps);
    MergeSplitPoints(columns, 0);
}

// They lead on through the head and the totals wherever these leave room.
CSplitPoints CDigitBody::findWhiteGaps() const
{
    const CSRect& table = params.TableRect;
    // As wide as the table but only as high as the body, so that long words in the head or the
    // totals can't hide a gap between figures.
    const CSRect band(table.left, rect.top, table.right, rect.bottom);
    const Vtl::CPtr<const CLineFragments> words = splitLinesIntoWords();
    CSplitPoints gaps = CVertTableSplitPointsExtractor(band, *params.Page, *words,
        CollectSeparatorVariantsInRect(params.GetContent(), band, true, SK_Visible | SK_White),
        params.AverageLineHeight, params.KernelHeight,
        BuildColumns(*params.Page, *words, /*allowDifferentWidths*/ false),
        /*isWordProfileMode*/ params.HasTextureArea)
                            .Extract();
    // The band also covers the titles of the rows, and gaps that lie wholly among these are of no
    // use here.
    std::erase_if(gaps, [&](const auto& gap) { return !Intersects(gap->GetRect(), rect); });
    for (const auto& gap : gaps) {
        if (!gap->HasType(SPT_WhiteGap))
            continue;
        // Merging in the strips above and below may shift both values, yet they should go on
        // describing the gap as found in the body. They are saved here and put back after the
        // loop.
        const int position = gap->GetPosition();
        const CQuality quality = gap->GetQuality();
        const CSInterval columns = GetColumns(gap->GetRect());
        // Each side is tried by itself, so a gap may run through the totals and still stop below
        // the head. An interval is empty where the body reaches the table's side. Both strips take
        // the width measured before the first merge.
        for (const CSInterval rows : {CSInterval(table.top, rect.top), CSInterval(rect.bottom, table.bottom)}) {
            const CSRect strip = MakeRect(rows, columns, true);
            if (!rows.IsEmpty() && !isOccupiedByText(strip, *words))
                gap->Merge(CSplitPoint(true, strip, SPT_WhiteGap));
        }
        gap->SetPosition(position);
        gap->SetQuality(quality);
    }
    return gaps;
}

// Only in the body.
Vtl::CPtr<CLineFragments> CDigitBody::splitLinesIntoWords() const
{
    // Whole lines of the body would bridge the gaps between their words, so each word becomes a
    // line of its own. Lines outside the body, or with a single word, are passed on as they are.
    // Words of a split line that lie beyond the table are left out.
    const Vtl::CPtr<const CLineFragments> lines = SelectLinesInTableRect(params.Lines, params.TableRect);
    const Vtl::CPtr<CLineFragments> words = new CLineFragments;
    for (const auto& line : *lines) {
        if (line->GetWordFragments().Size() == 1 || !Intersects(line->GetRect(), rect)) {
            words->Add(line);
            continue;
        }
        for (const auto& word : line->GetWordFragments()) {
            if (Intersects(word->GetRect(), params.TableRect))
                words->Add(new CLineFragment(word));
        }
    }
    return words;
}

// Whether more than a quarter of the lines that reach into the strip have a word there, and not just a letter.
bool CDigitBody::isOccupiedByText(const CSRect& strip, const CLineFragments& lines) const
{
    // Words are narrowed by this margin at either side, so one that merely grazes the strip
    // doesn't count: at a line height of 32 it may reach in by 2 pixels. A word wholly within the
    // strip counts however narrow it is.
    const int margin = params.AverageLineHeight / 16;
    int linesCount = 0, occupyingCount = 0;
    for (const CLineFragment* line : CollectObjectsInRect(lines, strip)) {
        if (!IsReliableLineOfHeight(*line, params.AverageLineHeight))
            continue;
        ++linesCount;
        occupyingCount += std::ranges::any_of(line->GetWordFragments(), [&](const auto& word) {
            return Contains(strip, word->GetRect()) || Intersects(strip, Inflated(word->GetRect(), -margin, 0));
        });
    }
    // Of 8 lines, 2 with a word in the strip leave it free (8 < 8 fails) and 3 occupy it (8 < 12).
    // Without lines the strip is free.
    return linesCount < 4 * occupyingCount;
}

// Each letter goes to the column that its centre lies in. A line without ink can't be cut.
static void addParts(const Vtl::CPtr<const CLineFragment>& line, const Vtl::CArray<int>& cuts, CLineFragments& parts)
{
    const auto& words = line->GetWordFragments();
    const auto hasInk = [](const auto& word) {
        return word->RasterInfo != nullptr && !word->RasterInfo->Components.empty();
    };
    // It is all or nothing: a single word without letter components keeps the whole line in one
    // piece.
    if (cuts.empty() || !std::ranges::all_of(words, hasInk)) {
        parts.Add(line);
        return;
    }
    Vtl::CArray<Vtl::CPtr<CRasterObjectInfo>> inks(cuts.Size() + 1);
    for (const auto& word : words) {
        for (const auto& letter : word->RasterInfo->Components) {
            // The index is the number of cuts at or left of the centre, so the cuts must ascend.
            // With cuts at 100 and 200, a centre at 150 gives part 1 and one at 200 gives part 2.
            const auto index = std::ranges::upper_bound(cuts, GetCenterX(letter->GetRect())) - cuts.begin();
            auto& ink = inks[static_cast<int>(index)];
            if (ink == nullptr)
                ink = new CRasterObjectInfo;
            ink->Add(letter);
        }
    }
    for (const auto& ink : inks) {
        if (ink == nullptr)
            continue;
        // Letters of several words that share a column end up in one word, whose box fits tightly
        // around them. This lowers the word count that HasDigits compares with the number of
        // cells.
        const Vtl::CPtr<CWordFragment> part = new CWordFragment(GetBoundingRect(ink->Components));
        part->IsInverted = line->IsInverted;
        part->TextQuality = line->GetTextQuality();
        part->PunctuationQuality = words.Size() == 1 ? words[0]->PunctuationQuality : CQuality::WorstQuality;
        part->RasterInfo = ink;
        parts.Add(new CLineFragment(Vtl::CPtr<const CWordFragment>(part)));
    }
}

Vtl::CPtr<CLineFragments> CDigitBody::SplitLines(const CSplitPoints& columns) const
{
    const Vtl::CPtr<const CLineFragments> lines = SelectLinesInTableRect(params.Lines, params.TableRect);
    const Vtl::CPtr<CLineFragments> parts = new CLineFragments;
    for (const auto& line : *lines) {
        // Cuts keep the order of the columns, which addParts searches by bisection. A line outside
        // the body gets none and is handed on whole.
        Vtl::CArray<int> cuts;
        if (Intersects(line->GetRect(), rect)) {
            for (const auto& column : columns) {
                if (line->GetRect().left <= column->GetPosition() && column->GetPosition() < line->GetRect().right)
                    cuts.Add(column->GetPosition());
            }
        }
        addParts(line, cuts, *parts);
    }
    return parts;
}

namespace {

struct CWordLengths {
    Vtl::CArray<int> Lengths; // along the text
    long long Area = 0, Thickness = 0;

    void Add(const CLineFragment& line)
    {
        for (const auto& word : line.GetWordFragments()) {
            Lengths.Add(GetExtentAlong(word->GetRect(), word->IsVertical).Length());
            Area += GetArea(word->GetRect());
            Thickness += GetExtentAcross(word->GetRect(), word->IsVertical).Length();
        }
    }
    int GetMean() const // higher words weigh more; 0: no words
    {
        // Summed area over summed thickness: words of 40 x 10 and 100 x 30 give 3400 / 40 = 85,
        // where the plain mean would be 70.
        return Thickness == 0 ? 0 : static_cast<int>(Vtl::RoundDiv(Area, Thickness));
    }
};

}

bool CDigitBody::HasDigits(
    const CLineFragments& splitLines, const CSplitPoints& rows, const CSplitPoints& columns) const
{
    const int lineHeight = params.AverageLineHeight;
    CWordLengths inside, outside;
    for (const auto& line : splitLines) {
        if (!IsReliableLineOfHeight(*line, lineHeight))
            continue;
        const CSRect kernel = line->CalculateRoughKernelRect();
        const long long area = GetArea(kernel), areaInBody = GetArea(kernel & rect);
        // More than three quarters of the kernel in the body makes a line inner, less than a
        // quarter makes it outer. One in between straddles the edge, which rules the body out,
        // except on a textured ground, where the line is ignored.
        if (4 * areaInBody > 3 * area)
            inside.Add(*line);
        else if (4 * areaInBody < area)
            outside.Add(*line);
        else if (!params.HasTextureArea)
            return false;
    }
    const int length = inside.GetMean(), outerLength = outside.GetMean();
    // Outer words must be at least half as long again: an inner mean of 40 needs an outer one of
    // 60. With no outer words to compare, the inner mean may be two line heights at most.
    if (length == 0 || (outerLength == 0 ? length > 2 * lineHeight : 2 * outerLength < 3 * length))
        return false;
    const int rowsCount = countStrips(rows, false);
    const auto longCount =
        std::ranges::count_if(inside.Lengths, [&](int value) { return value > 5 * lineHeight / 2 + 1; });
    // Allows three words per cell on average, and long words in up to three quarters as many cases
    // as there are rows. With 8 rows and 3 columns that is 72 words, 6 of them long. At a line
    // height of 20, a word is long above 51 pixels.
    return inside.Lengths.Size() <= 3 * rowsCount * countStrips(columns, true) && 4 * longCount <= 3 * rowsCount;
}

// The rows or columns of the body.
int CDigitBody::countStrips(const CSplitPoints& splitPoints, bool isVertical) const
{
    const CSInterval extent = GetExtentAcross(rect, isVertical);
    CTableSplitPoints inside;
    inside.Get(isVertical) = SelectSplitPoints(splitPoints, [&](const CSplitPoint& splitPoint) {
        return extent.start <= splitPoint.GetPosition() && splitPoint.GetPosition() < extent.end;
    });
    // Split points on the edge of the body bound it and part nothing, so they are taken out before
    // counting. With none left there is still one strip, so the limits in HasDigits don't drop to
    // zero.
    ExtractBorders(rect, params.AverageLineHeight, isVertical, inside.Get(isVertical), inside.Borders);
    return inside.Get(isVertical).Size() + 1;
}

}
