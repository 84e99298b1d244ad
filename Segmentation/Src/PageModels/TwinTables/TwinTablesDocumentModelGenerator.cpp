/*
 * Reads a region in which one black frame holds two tables side by side, with text above and below
 * it. Prepare looks for the frame and its middle rule and exhausts the generator if either is
 * missing. GenerateNextInstance then does one stage per request, first lines, then text quality,
 * then tables, and returns null after each; the members filled so far tell which stage is next.
 * What is known by then goes into the quality bound, so a poor region can fall behind before its
 * tables are analysed. The last request joins everything into a single instance.
 */
#include "PageModels/TwinTables/TwinTablesDocumentModelGenerator.h"

#include "FoundLayout/FoundLayoutCreator.h"
#include "Lines/LineMeasures.h"
#include "Lines/LinesExtractor.h"
#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Vantle/Registry.h"
#include "Separators/SeparatorsBoxesBuilder.h"
#include "TableGrid/TableColumnsBuilder.h"
#include "TableStructures/TableStructuresGenerator.h"
#include "Tables/LinesForTableAnalysis.h"
#include "Tables/TableAnalyzer.h"
#include "Text/Paragraphs/ParagraphsBuilder.h"
#include "TextColumns/Quality/TextColumnQualityCalculator.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Histogram.h"

namespace Velmora {

namespace {

class CTwinTablesModelInstance final : public CDocumentModelInstance {
public:
    CTwinTablesModelInstance(const CDocumentModelGenerator& generator, CQuality quality,
        const Vtl::CPtr<CTwinTablesDocumentModelObject>& tables, const CParagraphs& above, const CParagraphs& below)
        : CDocumentModelInstance(generator, quality), tables(tables), above(above), below(below)
    {
    }

    TDocumentModelKind GetKind() const override { return DMK_TwinTablesModel; }
    void CollectObjects(CDocumentModelObjects& objects) const override
    {
        objects.Add(tables);
        objects.insert(objects.end(), above.begin(), above.end());
        objects.insert(objects.end(), below.begin(), below.end());
    }

private:
    Vtl::CPtr<CFoundLayout> BuildFoundLayout() const override
    {
        // Blocks are added from top to bottom, whereas CollectObjects puts the tables first.
        CFoundLayoutCreator creator(*GetEnvironment()->GetContent());
        for (const auto& paragraph : above)
            creator.AddObject(*paragraph, *GetRegion());
        creator.AddObject(*tables, *GetRegion());
        for (const auto& paragraph : below)
            creator.AddObject(*paragraph, *GetRegion());
        return creator.GetFoundLayout();
    }
    Vtl::CPtr<const Image::IRegion> BuildCoveredRegion() const override
    {
        return GetIntersection(*GetRegion(), tables->GetRect() | GetBoundingRect(above) | GetBoundingRect(below));
    }

    const Vtl::CPtr<CTwinTablesDocumentModelObject> tables;
    const CParagraphs above, below;
};

// How much of each column of the frame vertical rules cover, in sure pixels. The cell behind the last one is empty.
Vtl::CArray<int> buildRulesProfile(const CPageContent& content, const CSRect& frame)
{
    CProfileBuilder builder(GetColumns(frame));
    for (const CBlackSeparator* rule : CollectObjectsInRect(*content.BlackSeparators[1], frame)) {
        const CSRect rect = rule->GetRect() & frame;
        // Pieces of a broken rule add up where they share columns: two sure ones of 200 and 150
        // pixels give 350. Parts outside the frame were cut off above.
        builder.Add(GetColumns(rect), InterpolateByQuality(0, rect.Height(), rule->Quality));
    }
    Vtl::CArray<int> profile = builder.Build();
    // Gives searches to the right an empty cell to stop at, even if a rule touches the edge of the
    // frame.
    profile.Add(0);
    return profile;
}

// -1: none.
int findMiddleColumn(const Vtl::CArray<int>& profile, const CSRect& frame)
{
    // Searches outward from the middle, so the nearest column that is covered enough wins, not the
    // best covered one. In a frame 1200 wide and 900 high, columns 401 to 799 are tried and 300
    // covered pixels suffice. At equal distance the left one is taken.
    const int middle = frame.Width() / 2, minLength = frame.Height() / 3;
    for (int i = 0; i < frame.Width() / 6; i++) {
        for (const int x : {middle - i, middle + i}) {
            if (profile[x] >= minLength)
                return x;
        }
    }
    return -1;
}

}

std::optional<CSInterval> FindMiddleRule(const CPageContent& content, const CSRect& frame, const CSRect& innerRect)
{
    const Vtl::CArray<int> profile = buildRulesProfile(content, frame);
    const int column = findMiddleColumn(profile, frame);
    if (column == -1)
        return std::nullopt;
    // From the column found, the rule is widened to the nearest empty columns on both sides, so
    // its faint edges belong to it.
    const int start = HistogramFindLastNotGreater(profile, 0, column, 0);
    const int end = HistogramFindFirstNotGreater(profile, column, frame.Width(), 0);

    // The thicker of the frame's two sides, kept out of the count of rules. With a frame from 100
    // to 1300 and an inner rectangle from 104 to 1294 it is 6.
    const int margin = std::max(frame.right - innerRect.right, innerRect.left - frame.left);
    const int rightEnd = profile.Size() - margin;
    const auto findRules = [&](int from, int to) {
        // If the middle rule begins within the margin, the range would run backwards; this makes
        // it empty instead.
        return HistogramFindNonZeroRuns(profile, from, std::max(from, to));
    };
    // A run that ends within one more margin of the right end is taken for the edge of the frame
    // and not counted.
    const auto rightCount =
        std::ranges::count_if(findRules(end, rightEnd), [&](CSInterval rule) { return rule.end < rightEnd - margin; });
    // Twin tables have equally many inner rules: three and three pass, as do none and none, three
    // and two don't. Their positions are not compared.
    if (findRules(margin, start).Size() != rightCount)
        return std::nullopt;
    // The profile counts from the left side of the frame, so the result is moved back to page
    // coordinates.
    return CSInterval(frame.left + start, frame.left + end);
}

void CTwinTablesDocumentModelGenerator::Prepare()
{
    const CPageContent& content = *context.PageObjects->GetContent();
    CSeparatorsBoxesBuilder builder(*context.GetRegion(), content.GetResolution());
    builder.CollectSeparatorsInArea(content, SK_Black, TAreaFit::Inside);
    const CSeparatorsBoxes boxes = builder.BuildBoxes();
    // Several boxes, or one that sticks out of the region, rule this model out.
    if (boxes.Size() == 1 && context.GetRegion()->ContainsRect(boxes[0].Rect)) {
        frame = boxes[0].Rect;
        if (const auto rule = FindMiddleRule(content, frame, boxes[0].GetInnerRect())) {
            middle = *rule;
            return;
        }
    }
    SetExhausted();
}

Vtl::CPtr<CDocumentModelInstance> CTwinTablesDocumentModelGenerator::GenerateNextInstance()
{
    // A null here means that a stage is done, not that the model has failed; a stage that fails
    // exhausts the generator itself.
    if (!lines) {
        buildLines();
        return nullptr;
    }
    if (textQuality.IsUndefined()) {
        // The strips span the full width of the context, but text to the left or right of the
        // frame falls into neither. It is left to the coverage rating to notice.
        above = buildParagraphs({context.GetRect().left, context.GetRect().top, context.GetRect().right, frame.top});
        below =
            buildParagraphs({context.GetRect().left, frame.bottom, context.GetRect().right, context.GetRect().bottom});
        textQuality = calculateTextQuality();
        return nullptr;
    }
    if (!tables) {
        analyzeTables();
        return nullptr;
    }
    SetExhausted();
    // The frame counts as flawless here, because the quality of the tables is multiplied in
    // separately below. Heights are the weights: beside a frame 800 high, a paragraph of 200 has a
    // fifth of the say.
    Vtl::CArray<CQualityPerPiece> pieces(1, {CQuality::BestQuality, frame.Height()});
    for (const CParagraphs* paragraphs : {&above, &below}) {
        for (const auto& paragraph : *paragraphs)
            pieces.Add({paragraph->GetQuality(), paragraph->GetRect().Height()});
    }
    return new CTwinTablesModelInstance(
        *this, CQuality::CombineQualities(pieces) * (textQuality * tables->GetQuality()), tables, above, below);
}

CQuality CTwinTablesDocumentModelGenerator::CalculateQualityUpperBound() const
{
    // What isn't known yet counts as best, so the bound can sink from stage to stage but not rise.
    const CQuality tablesQuality = tables ? tables->GetQuality() : CQuality::BestQuality;
    return textQuality.IsUndefined() ? tablesQuality : tablesQuality * textQuality;
}

void CTwinTablesDocumentModelGenerator::buildLines()
{
    // Lines come from the frame alone and serve both tables. The text height is estimated from
    // them and used later to rate the text, so this stage has to be first.
    lines = BuildLinesForTableAnalysis(*Image::CreateRegion(frame), context.PageObjects);
    textHeight = Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")
                     ->EstimateTextHeight(CLines(lines->begin(), lines->end()));
    if (textHeight == -1)
        SetExhausted();
}

CParagraphs CTwinTablesDocumentModelGenerator::buildParagraphs(const CSRect& rect) const
{
    const CRegionPtr region = GetIntersection(*context.GetRegion(), rect);
    const Corvaine::IPageObjects& page = *context.PageObjects;
    CExtractedLines extracted = CLinesExtractor(*region, page, {.SkipDropCaps = true}).Extract();
    // Weak paragraphs are kept, since their lines would otherwise be missing from the coverage and
    // from the result.
    return CParagraphsBuilder(page, {.KeepWeakParagraphs = true}).BuildParagraphs(extracted).Paragraphs;
}

// Whether frame and paragraphs account for all text, and both texts are single columns.
CQuality CTwinTablesDocumentModelGenerator::calculateTextQuality() const
{
    // The frame goes in whole, but the paragraphs line by line: text that a paragraph's rectangle
    // merely encloses still counts as left over.
    Vtl::CArray<CSRect> rects(1, frame);
    for (const CParagraphs* paragraphs : {&above, &below}) {
        for (const auto& paragraph : *paragraphs) {
            for (const auto& line : paragraph->GetLines())
                rects.Add(line->GetRect());
        }
    }
    const CQuality coverageQuality =
        CTextColumnQualityCalculator(context.PageObjects)
            .RateCoverage(*context.GetRegion(), *CreateRegionFromSRects(rects), textHeight, /*acceptPictures*/ false);
    return calculateColumnQuality(above) * coverageQuality * calculateColumnQuality(below);
}

CQuality CTwinTablesDocumentModelGenerator::calculateColumnQuality(const CParagraphs& paragraphs) const
{
    // Having no text above or below is no flaw, and there would be nothing to measure.
    if (paragraphs.empty())
        return CQuality::BestQuality;
    CTextColumnDescription text{.Rect = GetBoundingRect(paragraphs),
        .LineHeight = textHeight,
        .Alignment = CalculateTextAlignment({paragraphs.begin(), paragraphs.end()})};
    for (const auto& paragraph : paragraphs)
        text.Lines.AppendArray(paragraph->GetLines());
    // The lines were gathered paragraph by paragraph, which need not be their order down the page.
    SortLinesByBottom(text.Lines);
    return CTextColumnQualityCalculator(context.PageObjects).RateCuts(text);
}

void CTwinTablesDocumentModelGenerator::analyzeTables()
{
    // Columns are found once, from the lines of the whole frame, so both sides are analysed with
    // the same set.
    const CTableColumns columns = BuildColumns(*context.PageObjects, *lines, /*allowDifferentWidths*/ false);
    const CTableModels models = GetEnabledTableModels(*context.TableAnalysisParams);
    const auto analyze = [&](CSInterval side) {
        return CTableAnalyzer({.Rect = {side.start, frame.top, side.end, frame.bottom},
                                  .Page = context.PageObjects,
                                  .Recognizer = context.Recognizer,
                                  .Lines = lines,
                                  .TableColumns = columns,
                                  .IsSingleTableMode = true})
            .Analyze(models);
    };
    // Both have the rule.
    const auto left = analyze({frame.left, middle.end}), right = left ? analyze({middle.start, frame.right}) : nullptr;
    // Both or nothing: if the left side gives no table the right one isn't analysed, and one table
    // alone is no result for this model.
    if (right)
        tables = new CTwinTablesDocumentModelObject(left, right, context.PageObjects);
    else
        SetExhausted();
}

}
