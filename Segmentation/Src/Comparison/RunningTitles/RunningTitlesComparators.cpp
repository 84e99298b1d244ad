#include "Comparison/RunningTitles/RunningTitlesComparators.h"

#include "BusinessPages/BusinessLetter/BusinessLetterDocumentModelInstance.h"
#include "Comparison/DocumentModelInstancesComparatorTools.h"
#include "Comparison/RunningTitles/TitlesInColumn.h"
#include "PageModels/MarginText/MarginTextDocumentModelInstance.h"
#include "PageModels/MultiColumn/MultyColumnDocumentModelInstance.h"
#include "RunningTitles/RunningTitlesDocumentModelInstance.h"
#include "Toolset/Src/Geometry/RectConversion.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

using CTitles = CRunningTitlesDocumentModelInstance::CTitles;
using CBlockTypes = Vtl::CEnumSet<TFoundBlockType>;

// How sure the titles are

// From -2 to 6 if it was read, else from -6.
int scoreTitle(const CRunningTitleDocumentModelObject& title)
{
    return title.GetLinesQuality().IsUndefined() ? InterpolateByQuality(-6, 6, title.GetQuality())
                                                 : InterpolateByQuality(-2, 6, title.GetLinesQuality());
}

// Whether the other reading has the title in a table or a text.
bool isAbsorbed(const CRunningTitleDocumentModelObject& title, const CFoundBlocks& blocks)
{
    return std::ranges::any_of(blocks, [&](const auto& block) {
        return Contains(block->GetRect(), title.GetRect()) &&
               (block->GetType() == FBT_Table ||
                   (block->GetType() == FBT_Text && block->GetRegion().ContainsRect(title.GetRect())));
    });
}

int scoreTitles(const CTitles& titles, const CDocumentModelInstance& rival)
{
    const CFoundBlocks blocks = rival.GetFoundLayout()->GetBlocks();
    int score = 0;
    for (const TSide side : AllSides) {
        int sum = 0;
        for (const auto& title : titles[side])
            sum += IsVerticalSide(side) || !isAbsorbed(*title, blocks) ? scoreTitle(*title) : 0;
        const int count = IsVerticalSide(side) ? 1 : std::max(titles[side].Size(), 1);
        score += static_cast<int>(Vtl::RoundDiv(sum, count));
    }
    return score;
}

// How they fit into the other layout

int scorePlaces(const CTitles& titles, const CDocumentModelInstance& rival);

int scoreColumn(const CTitles& titles, const CTextColumnDocumentModelObject& column)
{
    return ScoreTitlesInColumn(titles[S_Top], column) + ScoreTitlesInColumn(titles[S_Bottom], column);
}

bool isOverlapped(const CSRect& rect, const CRunningTitles& titles)
{
    return std::ranges::any_of(titles, [&](const auto& title) { return Intersects(title->GetRect(), rect); });
}

CSRect getBlocksRect(const CDocumentModelInstance& instance, CBlockTypes types)
{
    CSRect rect;
    for (const CFoundBlock* block : instance.GetFoundLayout()->GetBlocks()) {
        if (types.Has(block->GetType()))
            rect |= block->GetRect();
    }
    return rect;
}

// A part of the page that is narrow and lies far from the others.
int scoreRemoteness(const CSRect& part, const CSRect& others, int gap)
{
    return gap < 0
               ? 0
               : 4 * RoundRational({others.Width(), 4 * part.Width()}) + 8 * RoundRational({gap, 4 * part.Height()});
}

// Of a row of columns some end with titles. The others reach as far as these titles allow, where they end alike.
int scoreColumnEnds(const CRunningTitles& titles, TSide side,
    const Vtl::CArray<Vtl::CPtr<const CTextColumnDocumentModelObject>>& columns)
{
    const auto getEnd = [side](const auto* column) { // outwards
        return side == S_Top ? -column->GetRect().top : column->GetRect().bottom;
    };
    Vtl::CArray<const CTextColumnDocumentModelObject*> free;
    for (const CTextColumnDocumentModelObject* column : columns) {
        if (!isOverlapped(column->GetRect(), titles))
            free.Add(column);
    }
    if (free.empty())
        return 0;
    const int end = getEnd(std::ranges::max(free, {}, getEnd));
    const auto reachesEnd = [&](const auto* column) {
        const int height = column->GetMeanLineHeight(), gap = column->GetMeanInterlineGap();
        return getEnd(column) > end - height - (gap == -1 ? height : gap);
    };
    return 2 * (columns.Size() - free.Size()) * static_cast<int>(std::ranges::count_if(free, reachesEnd));
}

int scoreColumns(const CTitles& titles, const CMultyColumnDocumentModelInstance& page)
{
    int score = 0;
    for (const auto& column : page.GetColumns())
        score += scoreColumn(titles, *column);
    for (const TSide side : {S_Top, S_Bottom})
        score += scoreColumnEnds(titles[side], side, page.GetColumns());

    const CSRect columns = GetBoundingRect(page.GetColumns());
    if (const auto* upper = page.GetUpperInstance()) {
        const CSRect rect = getBlocksRect(*upper, {FBT_Text, FBT_Table});
        score += scorePlaces(titles, *upper);
        if (isOverlapped(rect, titles[S_Top]))
            score += scoreRemoteness(rect, columns, columns.top - rect.bottom);
    }
    if (const auto* lower = page.GetLowerInstance()) {
        const CSRect rect = getBlocksRect(*lower, {FBT_Text, FBT_Table});
        score += scorePlaces(titles, *lower);
        if (isOverlapped(rect, titles[S_Bottom]))
            score += scoreRemoteness(rect, columns, rect.top - columns.bottom);
    }
    return score;
}

int scoreParts(const CTitles& titles, const CDocumentModelInstance& page)
{
    constexpr CBlockTypes all{FBT_Text, FBT_Table, FBT_Picture, FBT_Chart, FBT_HandwrittenMark};
    int score = 0;
    Vtl::CArray<CSRect> withHeaders, withFooters;
    CSRect others;
    for (const auto* part : GetParts(page)) {
        CSRect rect = getBlocksRect(*part, all);
        if (part->GetEnvironment() == page.GetEnvironment())
            score += scorePlaces(titles, *part);
        else // it has vertical text, which was read on the turned page
            rect = ConvertRectBetween(rect, *part->GetEnvironment(), *page.GetEnvironment());
        const bool hasHeader = isOverlapped(rect, titles[S_Top]), hasFooter = isOverlapped(rect, titles[S_Bottom]);
        if (hasHeader)
            withHeaders.Add(rect);
        if (hasFooter)
            withFooters.Add(rect);
        if (!hasHeader && !hasFooter)
            others |= rect;
    }
    if (others.IsEmpty())
        return score;
    for (const CSRect& part : withHeaders)
        score += scoreRemoteness(part, others, others.top - part.bottom);
    for (const CSRect& part : withFooters)
        score += scoreRemoteness(part, others, part.top - others.bottom);
    return score;
}

int scoreMargins(const CTitles& titles, const CMarginTextDocumentModelInstance& page)
{
    constexpr int noteScore = 10;
    const auto hasNoteInShortTitles = [&](const CRunningTitles& group) {
        const auto hasLine = [&](const CTextColumnDocumentModelObject* notes) {
            return notes != nullptr && std::ranges::any_of(notes->CollectLines().Lines, [&](const auto& line) {
                return std::ranges::any_of(
                    group, [&](const auto& title) { return Contains(title->GetRect(), line->GetRect()); });
            });
        };
        return std::ranges::all_of(group, [](const auto& title) { return title->GetLines().Size() <= 1; }) &&
               (hasLine(page.GetLeftMargin()) || hasLine(page.GetRightMargin()));
    };
    return scorePlaces(titles, page.GetMainInstance()) +
           (hasNoteInShortTitles(titles[S_Top]) || hasNoteInShortTitles(titles[S_Bottom]) ? noteScore : 0);
}

int scorePlaces(const CTitles& titles, const CDocumentModelInstance& rival)
{
    if (const auto* page = FindModelInstance<CSingleColumnDocumentModelInstance>(rival))
        return scoreColumn(titles, page->GetTextColumn());
    if (const auto* page = FindModelInstance<CMultyColumnDocumentModelInstance>(rival))
        return scoreColumns(titles, *page);
    if (const auto* page = FindModelInstance(rival, {DMK_CompoundPageModel, DMK_CjkModel}))
        return scoreParts(titles, *page);
    if (const auto* page = FindModelInstance<CMarginTextDocumentModelInstance>(rival))
        return scoreMargins(titles, *page);
    int score = 0;
    if (const auto* letter = FindModelInstance<CBusinessLetterDocumentModelInstance>(rival)) {
        for (const auto& column : letter->GetTextColumns())
            score += scoreColumn(titles, *column);
    }
    return score;
}

// Twice the lines of the titles, if they are good and one block holds both.
int scoreJoint(const CRunningTitleDocumentModelObject& a, const CRunningTitleDocumentModelObject& b,
    const Vtl::CArray<Vtl::CPtr<CFoundTextBlock>>& texts)
{
    const bool isJoint = std::ranges::any_of(texts, [&](const auto& text) {
        return Contains(text->GetRect(), a.GetRect() | b.GetRect()) && text->GetRegion().ContainsRect(a.GetRect()) &&
               text->GetRegion().ContainsRect(b.GetRect());
    });
    if (!isJoint)
        return 0;
    const int linesOfA = a.GetLines().Size(), linesOfB = b.GetLines().Size();
    const int lines = a.IsVertical() == b.IsVertical() ? std::min(linesOfA, linesOfB)
                      : a.IsVertical()                 ? linesOfA
                                                       : linesOfB;
    return InterpolateByQuality(
        0, 2 * lines, CalculateAscendingQuality(std::min(a.GetQuality(), b.GetQuality()).Value(), 512, 1024));
}

}

int PenalizeLostRunningTitles(
    const CDocumentModelContext&, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    const auto* page = FindModelInstance<CRunningTitlesDocumentModelInstance>(other);
    if (page == nullptr)
        return 0;
    const auto* judgedPage = FindModelInstance(judged, DMK_RunningTitlesModel);
    return scorePlaces(page->GetTitles(), judged) +
           scoreTitles(page->GetTitles(), judgedPage != nullptr ? *judgedPage : judged);
}

int PenalizeMergedRunningTitles(
    const CDocumentModelContext&, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    const auto* page = FindModelInstance<CRunningTitlesDocumentModelInstance>(other);
    if (page == nullptr)
        return 0;
    const auto texts = CollectFoundBlocks<CFoundTextBlock>(judged);
    const CTitles& titles = page->GetTitles();
    int score = 0;
    for (const CRunningTitles& group : titles) {
        for (int i = 1; i < group.Size(); ++i)
            score += scoreJoint(*group[i - 1], *group[i], texts);
    }
    // Around the corners of the page. Titles are ordered from the left and from the top.
    const auto getTitleAt = [&](TSide side, TSide end) -> const CRunningTitleDocumentModelObject& {
        return IsStartSide(end) ? *titles[side].front() : *titles[side].back();
    };
    for (const TSide across : {S_Top, S_Bottom}) {
        for (const TSide along : {S_Left, S_Right}) {
            if (!titles[across].empty() && !titles[along].empty())
                score += scoreJoint(getTitleAt(across, along), getTitleAt(along, across), texts);
        }
    }
    return score;
}

}
