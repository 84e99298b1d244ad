/*
 * Holds the blocks of a reading against what is known of the area by other means: its tables and
 * charts, the white gaps, and the text flows of the source. Each public function is one
 * independent yes-or-no test that changes nothing. Those that go through the column dereference it
 * untested, so the caller must first make sure that the reading is one.
 */
#include "CompoundPage/Misreadings/MisreadColumns.h"

#include "FoundLayout/FoundTableBlock.h"
#include "Pictures/PictureClassifier.h"
#include "Pictures/ScreenshotDocumentModelObject.h"
#include "TextColumns/ColumnObjects.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

#include <set>

namespace Velmora {

namespace {

constexpr CQuality minChartQuality(409);

// Compares the object with each block by the share of its own area that the block covers. For an
// area of 1000, an overlap up to 250 is ignored, one from 251 to 749 means that the object was
// cut, and from 750 on the type of the block decides. An object that no block matches is lost too.
bool isLost(const CPageAreaObject& object, const CFoundBlocks& blocks)
{
    const bool isChart = object.GetType() == PAT_Chart;
    const long long area = GetArea(object.GetRect());
    bool isFound = false;
    for (const CFoundBlock* block : blocks) {
        const long long overlap = GetArea(block->GetRect() & object.GetRect());
        if (overlap <= area / 4)
            continue;
        if (overlap < 3 * area / 4)
            return true;
        const auto* const chart = dynamic_cast<const CFoundChartBlock*>(block);
        // A chart is found again only in a chart block. A table may also have become a chart, if
        // that chart has the higher quality. Any other block over a table loses it at once, even
        // if a matching block was seen before, whereas a chart may share its place with other
        // blocks.
        if (isChart ? chart != nullptr
                    : block->GetType() == FBT_Table ||
                          (chart != nullptr && chart->Chart &&
                              chart->Chart->GetQuality() > object.GetSource<CTableDocumentModelObject>().GetQuality()))
            isFound = true;
        else if (!isChart)
            return true;
    }
    return !isFound;
}

// Words without source information add nothing, so the set can stay empty; areApart then takes it
// for no evidence.
std::set<int> collectFlows(const CLines& lines)
{
    std::set<int> flows;
    for (const CLineFragment* line : lines) {
        for (const auto& word : line->GetWordFragments()) {
            if (!word->XInfo)
                continue;
            for (const auto& item : word->XInfo->Items) {
                if (const auto* const run = dynamic_cast<const CXTextRunObjectInfo*>(&*item))
                    flows.insert(run->Source->Flow);
            }
        }
    }
    return flows;
}

// Whether one of them is a single text, and the other one isn't a part of it.
bool areApart(const std::set<int>& first, const std::set<int>& second)
{
    // Flows {3} and {5} are apart, and so are {3} and {3, 5}. {3} and {3} are not, nor are {3, 4}
    // and {5, 6}, where neither side is a single text.
    return !first.empty() && !second.empty() && std::min(first.size(), second.size()) == 1 && first != second;
}

bool partsTextFlows(const CAreaReading& reading, const CSRect& gap, const CFoundBlocks& blocks)
{
    // Looks three text heights to the left and right of the gap, to reach the lines on both sides
    // of it.
    const CLines lines = reading.Area.GetObjects().GetSources<CLineFragment>(Inflated(gap, 3 * reading.TextHeight, 0));
    const CSRect hull = GetBoundingRect(lines);
    const auto holdsLines = [&](const CFoundBlock* block) {
        return block->GetType() == FBT_Text && Contains(block->GetRect(), hull);
    };
    // The lines matter only if one text block holds them all: if the reading already keeps the two
    // sides in different blocks, nothing was joined.
    if (!hull.IsEmpty() && std::ranges::none_of(blocks, holdsLines))
        return false;

    const int middle = GetCenterX(gap);
    CLines left, right;
    for (const CLineFragment* line : lines) {
        // A single line across the middle of the gap proves that the text runs on there, so the
        // flows needn't be compared.
        if (line->GetRect().right >= middle && line->GetRect().left <= middle)
            return false;
        (line->GetRect().right < middle ? left : right).Add(line);
    }
    return areApart(collectFlows(left), collectFlows(right));
}

// The gap must leave at least ten text heights of the block on either side, and miss at most one
// text height of its height. With text 20 pixels high, that is 200 pixels left and right, and 380
// of a block 400 high.
bool runsThrough(const CSRect& gap, const CSRect& block, int textHeight)
{
    return Contains(GetColumns(block), GetColumns(gap)) &&
           std::min(gap.left - block.left, block.right - gap.right) >= 10 * textHeight &&
           block.Height() - GetVertOverlap(gap, block) <= textHeight;
}

}

bool LosesTableOrChart(const CAreaReading& reading)
{
    const CPageAreaObjects objects =
        reading.Area.GetObjects().GetObjects({PAT_Table, PAT_Chart}, reading.Area.GetRect());
    // Spares building the blocks for an area that has neither tables nor charts.
    if (objects.empty())
        return false;
    return std::ranges::any_of(
        objects, [blocks = reading.GetBlocks()](const CPageAreaObject* object) { return isLost(*object, blocks); });
}

bool HasSeveralTextIncuts(const CAreaReading& reading)
{
    constexpr int usualCount = 2;
    int count = 0;
    for (const auto& [incut, instance] : reading.Column->GetIncuts()) {
        const CFoundBlocks blocks = instance->GetFoundLayout()->GetBlocks();
        // One incut of another sort, or one that holds more than text, switches the sign off for
        // the whole column, whatever was counted before.
        if (incut.IsSingleObject || incut.IsFramed || incut.IsInverted ||
            std::ranges::any_of(blocks, [](const auto& block) { return block->GetType() != FBT_Text; }))
            return false;
        // Blocks are counted, not incuts: a single incut with three text blocks is enough.
        count += blocks.Size();
    }
    return count > usualCount;
}

bool JoinsTextFlows(const CAreaReading& reading)
{
    const CPageContent& content = reading.GetContent();
    if (!reading.Context.PageObjects->IsSourceImageSynthetic() ||
        (content.TextLayerFragments[0]->IsEmpty() && content.TextLayerFragments[1]->IsEmpty()))
        return false;
    const auto gaps = CollectObjectsInRect(*content.WhiteSeparators[true], reading.Area.GetRect());
    return std::ranges::any_of(gaps,
        [&, blocks = reading.GetBlocks()](const auto* gap) { return partsTextFlows(reading, gap->GetRect(), blocks); });
}

bool HasDividedTextBlock(const CAreaReading& reading)
{
    const CFoundBlocks blocks = reading.GetBlocks();
    return std::ranges::any_of(blocks, [&](const auto& block) {
        const auto runsThroughBlock = [&](const auto* gap) {
            return runsThrough(gap->GetRect(), block->GetRect(), reading.TextHeight);
        };
        return block->GetType() == FBT_Text &&
               std::ranges::any_of(CollectObjectsInRect(*reading.GetContent().WhiteSeparators[true], block->GetRect()),
                   runsThroughBlock);
    });
}

bool HasWeakChart(const CAreaReading& reading)
{
    return std::ranges::any_of(CollectInstanceObjectsOfType(reading.Instance, DMOT_Chart), [](const auto& object) {
        return dynamic_cast<const CChartDocumentModelObject&>(*object).GetQuality() < minChartQuality;
    });
}

bool HasFrameLikeScreenshot(const CAreaReading& reading)
{
    // The ground may differ a little more from the page when the image isn't synthetic.
    const int maxContrast = reading.Context.PageObjects->IsSourceImageSynthetic() ? 3 : 4;
    const auto screenshots = CollectObjects<CScreenshotDocumentModelObject>(reading.Column->GetTextColumn());
    return std::ranges::any_of(screenshots, [&](const auto* screenshot) {
        // All of this must hold together: a doubtful screenshot with a good frame, but without
        // header, inner objects or a ground of its own.
        return screenshot->GetQuality() <= 614 && screenshot->GetFrameQuality() >= 512 &&
               screenshot->GetHeaderHeight() == 0 && screenshot->GetInnerObjects().empty() &&
               std::abs(screenshot->GetGroundDarkness() - screenshot->GetPageDarkness()) <= maxContrast;
    });
}

bool HasMeaninglessPicture(const CAreaReading& reading)
{
    const CPictureClassifier classifier(*reading.Context.PageObjects);
    const auto pictures = CollectObjects<CPictureDocumentModelObject>(reading.Column->GetTextColumn());
    return std::ranges::any_of(pictures, [&](const auto* picture) {
        // The classifier is asked last, only about pictures that have no source picture,
        // background role or frame to speak for them, and whose quality is low.
        return picture->GetXPictures().IsEmpty() && !picture->IsBackground() && !picture->HasFrame() &&
               picture->GetQuality() <= 512 &&
               classifier.EstimatePictureProbability(*picture->GetRegion().Region, TPictureQuestion::IsDescriptive) <
                   256;
    });
}

}
