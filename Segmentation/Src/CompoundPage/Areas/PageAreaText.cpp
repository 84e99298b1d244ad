/*
 * Builds the lines and text blocks of an area, and cuts those of a larger area down to a smaller
 * one. New lines are made from the words inside the area, split, and cut where they leave the
 * region; blocks are then built from lines that the caller passes in. Lines are cut between words,
 * blocks between lines. Lines made here get their kernel last, when their words are settled.
 */
#include "CompoundPage/Areas/PageAreaText.h"

#include "Lines/LineFragmentsSplitter.h"
#include "Platform/Language/LanguageGroup.h"
#include "Platform/Vantle/Registry.h"
#include "Text/Blocks/TextBlockBuilder.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

CWords collectWords(const CDocumentModelContext& area)
{
    CWords words =
        CollectObjectsInside(*area.PageObjects->GetContent()->WordFragments, area.GetRect(), *area.GetRegion());
    if (area.IsSourceText()) {
        // In source text a word goes only if both qualities are the worst; a mere punctuation mark
        // stays.
        std::erase_if(words, [](const CWordFragment* word) {
            return word->TextQuality == CQuality::WorstQuality && word->PunctuationQuality == CQuality::WorstQuality;
        });
    }
    return words;
}

CObstacles collectObstacles(const CDocumentModelContext& area, bool isVertical, CSeparatorKinds kinds)
{
    CObstacles obstacles;
    for (const CSeparatorVariant separator :
        CollectSeparatorVariantsInRect(*area.PageObjects->GetContent(), area.GetRect(), isVertical, kinds))
        obstacles.Add(&separator.GetSeparator());
    return obstacles;
}

void setKernelByLetters(const CDocumentModelContext& area, const CLineFragment& line)
{
    line.CalculateKernelByLetters(area.IsCjkText(), area.IsSourceText(), line.KernelStart, line.KernelEnd);
}

void setKernelToSides(const CLineFragment& line)
{
    // The sides across the direction of the line: top and bottom of a horizontal one, left and
    // right of a vertical one.
    const CSInterval sides = GetExtentAcross(line.GetRect(), line.IsVertical);
    line.KernelStart = sides.start;
    line.KernelEnd = sides.end;
}

}

CAreaLines FindAreaLines(const CDocumentModelContext& area)
{
    // Without source text the gaps within a line may be half as wide again.
    const CLinesParams params{.MaxGap = area.IsSourceText() ? Vtl::rational(1) : Vtl::rational(3, 2)};
    // White separators are obstacles too, so that words on both sides of a column gap aren't taken
    // for one line.
    const Vtl::CPtr<CLineFragments> built =
        Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")
            ->BuildLines(collectWords(area), collectObstacles(area, true, SK_Black | SK_Gradient | SK_White), params);
    CAreaLines lines, cutLines;
    for (const auto& line :
        CLineFragmentsSplitter(area.PageObjects->GetContent()->GetResolution()).Split({built->begin(), built->end()})) {
        // Every word lies in the region, but a line can still run across a notch between two of
        // them. Such lines are cut and come after all the whole ones.
        if (area.GetRegion()->ContainsRect(line->GetRect()))
            lines.Add(line);
        else
            cutLines.AppendArray(CutLine(area, *line));
    }
    lines.AppendArray(cutLines);

    // Arabic letters keep to no common height.
    const bool isArabic = area.PageObjects->GetLanguageInfo()->GetLanguageGroup() == Glossaro::LG_Arabic;
    // This includes the cut lines, so the kernel that CutLine gave them is replaced.
    for (const auto& line : lines)
        isArabic ? setKernelToSides(*line) : setKernelByLetters(area, *line);
    return lines;
}

CAreaLines CutLine(const CDocumentModelContext& area, const CLineFragment& line)
{
    // Collects the words that lie wholly inside, with the direction and inversion of the old line.
    // A word that the border crosses becomes a line of its own, still uncut: CPageAreaObject can
    // cut lines of one word, but no longer ones. Words outside are dropped.
    const Vtl::CPtr<CLineFragment> rest = new CLineFragment(line.IsInverted, line.IsVertical);
    CAreaLines lines;
    const auto addLineOf = [&](const Vtl::CPtr<const CWordFragment>& word) { lines.Add(new CLineFragment(word)); };
    for (const auto& word : line.GetWordFragments()) {
        if (RegionContains(*area.GetRegion(), *word))
            rest->AddWordFragment(word);
        else if (RegionIntersects(*area.GetRegion(), *word))
            addLineOf(word);
    }
    // Words that are each inside can still have a notch between them. Then no common line is
    // possible, and each word gets its own.
    if (area.GetRegion()->ContainsRect(rest->GetRect()))
        lines.Add(rest);
    else
        std::ranges::for_each(rest->GetWordFragments(), addLineOf);

    // The old kernel came from all the words of the line, so it can't be carried over to the
    // parts.
    for (const auto& part : lines)
        setKernelByLetters(area, *part);
    return lines;
}

CAdditionalTextBlocks FindAreaTextBlocks(const CDocumentModelContext& area, CLines lines)
{
    const int minSize = PointsToPixels(3, area.PageObjects->GetContent()->GetResolution());
    // The longer side decides, so a thin but long line stays. The lines were passed by value, and
    // the caller's array isn't changed.
    std::erase_if(lines, [&](const CLineFragment* line) {
        return std::max(line->GetRect().Width(), line->GetRect().Height()) < minSize;
    });
    CObstacles obstacles = collectObstacles(area, true, SK_Visible | SK_White);
    // White gaps are obstacles only between columns. Between lines they are normal and must not
    // break up a block.
    obstacles.AppendArray(collectObstacles(area, false, SK_Visible));
    return CTextBlockBuilder(*area.PageObjects, {.UseAxisObstacleRule = true}).BuildTextBlocks(lines, obstacles);
}

std::optional<CAdditionalTextBlock> CutTextBlock(const Image::IRegion& area, const CAdditionalTextBlock& block)
{
    CAreaLines lines = block.GetLines();
    // Lines that stick out are dropped, not cut, and so are separators below.
    std::erase_if(lines, [&](const CLineFragment* line) { return !area.ContainsRect(line->GetRect()); });
    if (lines.empty())
        return std::nullopt;
    CSeparatorVariants separators = block.GetSeparators();
    std::erase_if(
        separators, [&](const CSeparatorVariant& separator) { return !area.ContainsRect(separator.GetRect()); });

    // The part shrinks to what is left in it. If the area starts at 40 and the block has lines
    // from 30 to 50 and from 60 to 100, only the second stays, and the part starts at 60.
    CSRect rect = GetBoundingRect(lines);
    for (const CSeparatorVariant separator : separators)
        rect |= separator.GetRect();
    const CRegionPtr region = GetIntersection(*block.GetRegion(), rect);
    region->IntersectWith(area);
    // An empty block must not get out, as CPageAreaObject takes an empty rectangle for an internal
    // error.
    if (region->IsEmpty())
        return std::nullopt;

    CAdditionalTextBlock part(GetRegionRect(*region), block.IsInverted(), block.IsVertical());
    for (const auto& line : lines)
        part.AddLine(line);
    for (const CSeparatorVariant separator : separators)
        part.AddSeparator(separator);
    // A region is set only if the rectangle doesn't say it all; getExtent asks HasRegion to tell
    // the two cases apart.
    if (!region->IsRectangle())
        part.SetRegion(*region);
    return part;
}

}
