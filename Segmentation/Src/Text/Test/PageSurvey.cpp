/*
 * Takes a page apart into regions and gathers them in one survey. Horizontal text is cut at once,
 * while a page that also holds vertical words is first split into areas of one direction, and each
 * vertical area is read by a second reader on a derived, turned page. Both readers write to the
 * same survey and bring their regions to source coordinates on the way in, so results from host
 * and turned pages can be compared. Text blocks take their own route from words and separators,
 * independent of the cut.
 */
#include "Text/Test/PageSurvey.h"

#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Vantle/Registry.h"
#include "Rxyc/GarbageRxycBlocksRemover.h"
#include "Rxyc/RxycPage.h"
#include "Rxyc/RxycTools.h"
#include "Text/Blocks/TextBlockBuilder.h"
#include "Text/Paragraphs/ParagraphsBuilder.h"

using namespace Velmora;
using Corvaine::IPageObjects;

namespace Test {

namespace {

Vtl::CPtr<CLineFragments> buildLineFragments(const CWords& words, const CObstacles& obstacles)
{
    return Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")->BuildLines(words, obstacles);
}

// The rules and the white gaps that surely part text.
CObstacles collectObstacles(const CPageContent& content)
{
    constexpr CQuality minQuality(717);
    CObstacles obstacles;
    const auto collect = [&](const auto& separators) {
        for (const auto& separator : *separators) {
            if (separator->Quality >= minQuality)
                obstacles.Add(separator);
        }
    };
    for (const int direction : {0, 1}) {
        collect(content.BlackSeparators[direction]);
        collect(content.WhiteSeparators[direction]);
    }
    return obstacles;
}

// Reads the text of one page, the host's or a turned part of it, into the survey.
class CPageReader {
public:
    CPageReader(const IPageObjects& page, bool isTurned, CPageSurvey& survey)
        : page(page), isTurned(isTurned), survey(survey)
    {
    }

    void ReadMixedText() const;
    void ReadHorizontalText(const Image::IRegion& area) const;
    void ReadTextBlocks() const;

private:
    void readVerticalText(const Image::IRegion& area) const;
    void readLines(const CRxycBlock& block) const;
    void add(const Image::IRegion& region, CPageSurvey::CRegions& regions) const;
    void add(const CSRect& rect, CPageSurvey::CRegions& regions) const { add(*Image::CreateRegion(rect), regions); }

    // The page and the survey are only referred to, so both must outlive the reader. The reference
    // also lets the const methods fill the survey.
    const IPageObjects& page;
    const bool isTurned;
    CPageSurvey& survey;
};

// The page is first cut where the direction of its text changes.
void CPageReader::ReadMixedText() const
{
    const CPageContent& content = *page.GetContent();
    CWords words;
    for (const auto& collection : {content.WordFragments, content.VertWordFragments})
        words.insert(words.end(), collection->begin(), collection->end());
    // These lines, built without obstacles, only guide the cut by direction. The survey gets its
    // own lines later, from readLines.
    const auto lines = buildLineFragments(words, {});

    const Vtl::CPtr<CRxycPage> cut =
        new CRxycPage(*page.GetIntermediateRegion(), &page, {.IsHorizontalTextOnly = false});
    const CRxycCoverage coverage = cut->CreateCjkCoverage(*lines, {}, {}, {});
    // These blocks are not recorded themselves. Each area is cut once more, and the leaves of that
    // second cut enter the survey.
    for (const CRxycBlock* block : coverage.GetBlocks()) {
        if (IsMainlyVertical(block->TextDirectionCode))
            readVerticalText(block->GetRegion());
        else
            ReadHorizontalText(block->GetRegion());
    }
}

void CPageReader::ReadHorizontalText(const Image::IRegion& area) const
{
    const Vtl::CPtr<CRxycPage> cut = new CRxycPage(area, &page);
    // An area whose root comes out empty adds nothing to the survey.
    if (cut->GetRoot().GetRect().IsEmpty())
        return;
    for (const CSeparatorsBox& box : cut->GetSeparatorsBoxes(area, TRxycBoxesSet::Tight))
        add(box.Rect, survey.SeparatorsBoxes);
    constexpr CQuality minTextQuality(768);
    CRxycCoverage leaves = cut->CreateCoverage(CQuality::WorstQuality);
    // The leaves are thinned out in place, so this has to come before the loop that records them
    // and looks for their lines.
    CGarbageRxycBlocksRemover(area, *page.GetContent(), isTurned).RemoveGarbage(minTextQuality, leaves);
    for (const CRxycBlock* block : leaves.GetBlocks()) {
        add(block->GetRegion(), survey.Blocks);
        readLines(*block);
    }
}

// Of the horizontal words: the builder measures along the rows of the page.
void CPageReader::ReadTextBlocks() const
{
    const CPageContent& content = *page.GetContent();
    const CObstacles obstacles = collectObstacles(content);
    // Vertical words are left out here, since readVerticalText calls this method again on the
    // turned page.
    const auto lines = buildLineFragments({content.WordFragments->begin(), content.WordFragments->end()}, obstacles);
    for (const auto& block : CTextBlockBuilder(page).BuildTextBlocks({lines->begin(), lines->end()}, obstacles))
        add(*block->GetRegion(), survey.TextBlocks);
}

// Turned to the left, its columns are lines that follow each other downwards.
void CPageReader::readVerticalText(const Image::IRegion& area) const
{
    // The conversion changes the region in place, hence the clone. Derive is given source
    // coordinates, not those of this page.
    const CRegionPtr source = area.Clone();
    page.ConvertToSource(*source);
    const auto turned = page.Derive(*source, Corvaine::RT_CounterClockwise, false, false, false);
    const CPageReader reader(*turned, true, survey);
    // The turned page goes straight to the horizontal reading and not through ReadMixedText, so
    // the turning ends after one step.
    reader.ReadHorizontalText(*turned->GetIntermediateRegion());
    reader.ReadTextBlocks();
}

void CPageReader::readLines(const CRxycBlock& block) const
{
    const CRegionPtr region = block.GetRegion().Clone();
    // A word may stick out of the block it belongs to. The region grows to hold it whole, or its
    // line would be extracted without the part outside.
    for (const CWordFragment* word : CollectOwnWords(block)) {
        if (!Contains(block.GetRect(), word->GetRect()))
            region->UniteWithRect(word->GetRect());
    }
    CExtractedLines found =
        CLinesExtractor(*region, page, {.IsInverted = block.IsInverted, .IsRotatedImage = isTurned}).Extract();
    for (const auto& line : found.Lines)
        add(line->GetRect(), survey.Lines);
    for (const auto& dropCap : found.DropCaps)
        add(dropCap->GetRect(), survey.DropCaps);
    for (const auto& paragraph : CParagraphsBuilder(page).BuildParagraphs(found).Paragraphs)
        add(paragraph->GetRect(), survey.Paragraphs);
}

void CPageReader::add(const Image::IRegion& region, CPageSurvey::CRegions& regions) const
{
    // The survey keeps a converted copy, so the page's own region stays as it was and the survey
    // can be used after the page is gone.
    const CRegionPtr copy = region.Clone();
    page.ConvertToSource(*copy);
    regions.Add(copy);
}

}

CPageSurvey SurveyPage(const IPageObjects& page)
{
    CPageSurvey survey;
    const CPageReader reader(page, false, survey);
    if (page.GetContent()->VertWordFragments->IsEmpty())
        reader.ReadHorizontalText(*page.GetIntermediateRegion());
    else
        reader.ReadMixedText();
    // Needed after either route, as neither of them records the text blocks of the host page
    // itself.
    reader.ReadTextBlocks();
    return survey;
}

}
