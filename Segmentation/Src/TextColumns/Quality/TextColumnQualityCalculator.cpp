/*
 * Answers separate questions about a guessed text column, each with a quality that starts at the
 * best and is lowered by what speaks against the guess. Cuts are the product of the ratings for
 * black, dotted and white separators. For coverage, a CCoverBuilder gathers the areas that lines,
 * members and marks account for, and the resulting region can be compared with the boxes of
 * separators. Gaps and overlaps are judged between neighbouring members or from line to line. The
 * methods here share only the page, for its content, resolution and language, and need no order of
 * calls.
 */
#include "TextColumns/Quality/TextColumnQualityCalculator.h"

#include "Charts/ChartDocumentModelObject.h"
#include "Pictures/PictureDocumentModelObject.h"
#include "Pictures/ScreenshotDocumentModelObject.h"
#include "Platform/Language/LanguageGroup.h"
#include "Tables/TableDocumentModelObject.h"
#include "TextColumns/Quality/ColumnCuts.h"
#include "TextColumns/Quality/FormulaSigns.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

// What takes a theme of its own stands in its own source: ColumnContentsQuality, WordCoverageQuality, BlockCutsQuality
// and IncutFillingQuality.

namespace Velmora {

namespace {

// What a column accounts for by its members and marks.
class CCoverBuilder {
public:
    void AddRect(const CSRect& rect) { rects.Add(rect); }
    void AddObject(const CDocumentModelObject& object);
    void AddMark(const CDocumentModelObject& mark);

    CRegionPtr Build() const
    {
        CRegionPtr covered = CreateRegionFromSRects(rects);
        covered->UniteWith(*shapes);
        return covered;
    }

private:
    void addScreenshot(const CScreenshotDocumentModelObject& screenshot);

    // Plain rectangles wait here until Build turns them into a region in one go, while shapes
    // grows at once: only its pointer is constant, not the region behind it.
    Vtl::CArray<CSRect> rects;
    const CRegionPtr shapes = CreateEmptyRegion();
};

void CCoverBuilder::AddObject(const CDocumentModelObject& object)
{
    switch (object.GetType()) {
    case DMOT_Paragraph:
        // The text of a paragraph is covered by its lines, which CreateCoveredRegion adds on its
        // own, so only the drop cap is taken from here.
        if (const auto& dropCap = Vtl::CheckedCast<CParagraphDocumentModelObject>(&object)->GetDropCap())
            AddRect(dropCap->GetRect());
        break;
    case DMOT_Table:
        AddRect(Vtl::CheckedCast<CTableDocumentModelObject>(&object)->GetTable().GetRect());
        break;
    case DMOT_TableOfContents:
        AddRect(Vtl::CheckedCast<CTableOfContentsDocumentModelObject>(&object)->GetContents().Rect);
        break;
    case DMOT_Picture:
        // The region rather than the rectangle, so that text beside an irregular picture doesn't
        // pass as covered.
        shapes->UniteWith(*Vtl::CheckedCast<CPictureDocumentModelObject>(&object)->GetRegion().Region);
        break;
    case DMOT_Screenshot:
        addScreenshot(*Vtl::CheckedCast<CScreenshotDocumentModelObject>(&object));
        break;
    case DMOT_Chart:
        AddRect(Vtl::CheckedCast<CChartDocumentModelObject>(&object)->GetChart().GetRect());
        break;
    default:
        AddRect(object.GetRect());
    }
}

void CCoverBuilder::addScreenshot(const CScreenshotDocumentModelObject& screenshot)
{
    // The linked object, the inner texts and the buttons are added one by one, so it doesn't
    // matter whether they lie within this rectangle.
    AddRect(screenshot.GetCalculatedRect());
    if (screenshot.GetLinkedObject() != nullptr)
        AddRect(screenshot.GetLinkedObject()->GetRect());
    for (const auto& text : screenshot.GetInnerObjects())
        shapes->UniteWith(*Vtl::CheckedCast<CUnconstrainedText>(&*text)->GetRegion());
    rects.AppendArray(screenshot.GetButtons());
}

void CCoverBuilder::AddMark(const CDocumentModelObject& mark)
{
    // The rectangle around pen strokes could also take in text beside them, so the region is used.
    if (mark.GetType() == DMOT_HandwrittenMark)
        shapes->UniteWith(Vtl::CheckedCast<CHandwrittenMarkDocumentModelObject>(&mark)->GetRegion());
    else
        AddRect(mark.GetRect());
}

// The product over all members of a column that follow each other.
template<class TRate>
CQuality rateNeighbours(const CDocumentModelObjects& objects, const TRate& rate)
{
    // With fewer than two members there is no pair, and the best quality stays.
    CQuality quality = CQuality::BestQuality;
    for (int i = 1; i < objects.Size(); ++i)
        quality = quality * rate(*objects[i - 1], *objects[i]);
    return quality;
}

bool isBlockOrPicture(const CDocumentModelObject& object)
{
    return object.GetType() == DMOT_Picture ||
           (object.GetType() == DMOT_Paragraph &&
               Vtl::CheckedCast<CParagraphDocumentModelObject>(&object)->GetOrigin() == TParagraphOrigin::Block);
}

bool isText(const CDocumentModelObject& object)
{
    return object.GetType() == DMOT_Paragraph || object.GetType() == DMOT_TableOfContents;
}

int getTextWidth(const CTextColumnDocumentModelObject& column)
{
    // Where the alignment gives the text an edge of its own, that one counts, otherwise the edge
    // of the column's rectangle.
    const TTextAlignment alignment = column.GetAlignment();
    return (HasRightEdge(alignment) ? column.GetTextRight() : column.GetRect().right) -
           (HasLeftEdge(alignment) ? column.GetTextLeft() : column.GetRect().left);
}

}

CTextColumnQualityCalculator::CTextColumnQualityCalculator(const CPagePtr& page, bool isRotatedImage)
    : page(page), isRotatedImage(isRotatedImage)
{
}

CQuality CTextColumnQualityCalculator::RateCuts(const CTextColumnDescription& text) const
{
    // As a product, one sure divider of a single kind is enough to spoil the answer.
    return RateBlackCuts(text, *page) * RateDottedCuts(text, *page) * RateWhiteCuts(text, *page);
}

CQuality CTextColumnQualityCalculator::RateCuts(
    const CLineObjects& lines, const CTextColumnDocumentModelObject& column) const
{
    // WhiteSeparators stays empty, so white cuts come only from the page and from gaps found
    // between the words. If the line height is -1, RateWhiteCuts doesn't look for the latter.
    CTextColumnDescription text{.Lines = lines,
        .Rect = column.GetRect(),
        .LineHeight = column.GetMeanLineHeight(),
        .Alignment = column.GetAlignment(),
        .IsMonospaced = column.GetMonospaceQuality() > 512};
    for (const auto& mark : column.GetMarks()) {
        if (mark->GetType() == DMOT_HandwrittenMark)
            text.HandwrittenMarks.Add(Vtl::CheckedCast<CHandwrittenMarkDocumentModelObject>(&*mark));
    }
    return RateCuts(text);
}

CRegionPtr CTextColumnQualityCalculator::CreateCoveredRegion(const CLineObjects& lines, const CColumns& columns) const
{
    const int margin = PointsToPixels(1, page->GetContent()->GetResolution());
    CCoverBuilder cover;
    // The margin of one point keeps the edges of letters just outside a line from counting as
    // lost.
    for (const auto& line : lines)
        cover.AddRect(Inflated(line->GetRect(), margin, margin));
    for (const CSRect& sign : CollectTallSigns(lines, *page->GetContent()))
        cover.AddRect(sign);
    for (const auto& column : columns) {
        // All lines are searched again for each column. Repeated finds do no harm, since the
        // result is a union.
        for (const CSRect& number : CollectFormulaNumbers(lines, *column, *page->GetContent()))
            cover.AddRect(number);
        for (const auto& object : column->GetObjects())
            cover.AddObject(*object);
        for (const auto& mark : column->GetMarks())
            cover.AddMark(*mark);
    }
    return cover.Build();
}

CQuality CTextColumnQualityCalculator::RateEmptyBoxes(
    const Image::IRegion& area, const Image::IRegion& covered, int textHeight, const CSeparatorsBoxes& boxes) const
{
    // With a height of 0, both ends of the size ramp below would be 0.
    Vtl::CheckInternal(textHeight > 0);
    const long long letterArea = static_cast<long long>(textHeight) * textHeight;
    CQuality quality = CQuality::BestQuality;
    for (const CSeparatorsBox& box : boxes) {
        // An eighth of the box is enough. For a box of fewer than 8 pixels this is 0, so the box
        // is skipped below and no ratio to zero arises.
        const long long sufficientArea = GetArea(box.Rect) / 8;
        const long long coveredArea = covered.GetAreaInRect(box.Rect);
        if (coveredArea >= sufficientArea)
            continue;
        const CQuality coverage = QualityOfRatio(coveredArea, sufficientArea);
        // Uncovered content up to one letter square is no loss, 16 of them are a full one. At a
        // text height of 20 the ramp runs from 400 to 6400 pixels.
        const CQuality size =
            CalculateAscendingQuality(area.GetAreaInRect(box.Rect) - coveredArea, letterArea, 16 * letterArea);
        // Either good coverage or little content excuses a box. A single box can't press the
        // quality below 409, but several multiply.
        quality = quality * (coverage | !size | CQuality(409));
    }
    return quality;
}

CQuality CTextColumnQualityCalculator::RateGapsBetweenMembers(const CTextColumnDocumentModelObject& column) const
{
    const int interlineGap = column.GetMeanInterlineGap(), columnHeight = column.GetRect().Height();
    if (interlineGap == -1)
        return CQuality::BestQuality;
    const auto rateGap = [&](const CDocumentModelObject& upper, const CDocumentModelObject& lower) {
        // With an interline gap of 10 in a column 900 pixels high, a distance up to 40 is usual
        // and one from 300 on excessive. Next to a picture or block these limits become 225 and
        // 450.
        int usual = 4 * interlineGap, excessive = std::max(6 * interlineGap, columnHeight / 3);
        if (isBlockOrPicture(upper) || isBlockOrPicture(lower)) {
            usual = std::max(usual, columnHeight / 4);
            excessive = std::max(excessive, columnHeight / 2);
        }
        // Members that overlap give a negative distance, which is as good as a usual one.
        return CalculateDescendingQuality(lower.GetRect().top - upper.GetRect().bottom, usual, excessive);
    };
    // The floor is applied to the whole product, so it holds however many pairs are far apart.
    return rateNeighbours(column.GetObjects(), rateGap) | CQuality(768);
}

CQuality CTextColumnQualityCalculator::RateGapsInLines(
    const CLineObjects& lines, const CTextColumnDocumentModelObject& column) const
{
    const int textWidth = getTextWidth(column), minGap = PointsToPixels(32, page->GetContent()->GetResolution());
    // The extra pixel keeps the end of the ramp above its start in narrow text. With a text width
    // of 1200 and a minGap of 80, spaces above 100 are wide, and 1200 is the worst.
    const int wide = std::max(textWidth / 12, minGap), excessive = std::max(textWidth, minGap + 1);
    CQuality quality = CQuality::BestQuality;
    bool wasWide = false, hasNeighbours = false;
    for (const auto& line : lines) {
        // A line whose median space isn't known counts as not wide, and so also ends a run of wide
        // ones.
        const bool isWide = line->GetMedianSpace() != -1 && line->GetMaxSpace() > wide;
        if (isWide) {
            // The first wide line costs little, down to 972 at most. One right after another
            // weighs more, since a gap between columns goes on from line to line.
            const CQuality tolerance(wasWide ? 768 : 972);
            quality = quality * (CalculateDescendingQuality(line->GetMaxSpace(), wide, excessive) | tolerance);
            hasNeighbours |= wasWide;
        }
        wasWide = isWide;
    }
    // Wide lines that don't follow each other may be accidents, so their losses together end at
    // 768.
    if (!hasNeighbours)
        quality = std::max(quality, CQuality(768));
    const int languageGroup = page->GetLanguageInfo()->GetLanguageGroup();
    const bool stretchesLines = languageGroup == Glossaro::LG_Arabic || languageGroup == Glossaro::LG_Burmese;
    return stretchesLines ? quality | CQuality(896) : quality;
}

CQuality CTextColumnQualityCalculator::RatePicturesOverlap(const CTextColumnDocumentModelObject& column) const
{
    const int interlineGap = column.GetMeanInterlineGap();
    // One and a half interline gaps, or a line height if that gap isn't known; -1 is left if
    // neither is.
    const int distance = interlineGap != -1 ? 3 * interlineGap / 2 : column.GetMeanLineHeight();
    if (distance == -1)
        return CQuality::BestQuality;
    const auto rateOverlap = [&](const CDocumentModelObject& upper, const CDocumentModelObject& lower) {
        const bool isPictureAtText =
            (upper.GetType() == DMOT_Picture && isText(lower)) || (lower.GetType() == DMOT_Picture && isText(upper));
        // Here overlap is good: with an interline gap of 10 the distance is 15, and the quality
        // rises from 0 to 16 pixels. The added 1 keeps the ramp from being empty at a distance of
        // 0.
        return !isPictureAtText
                   ? CQuality::BestQuality
                   : CalculateAscendingQuality(upper.GetRect().bottom - lower.GetRect().top, 0, distance + 1);
    };
    return rateNeighbours(column.GetObjects(), rateOverlap) | CQuality(960);
}

}
