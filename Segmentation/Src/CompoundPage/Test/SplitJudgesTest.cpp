/*
 * Checks the scores and verdicts by which a page area is split, on pages assembled from
 * rectangles. Each test fills a CAreaToSplit with lines, separators, boxes or drawings, then asks
 * it for cuts. The first cut or score freezes the content into one judged area, so additions have
 * to come first. A score is looked up by name as a feature set of one and compared with a value
 * worked out from the coordinates. The later tests compare pairs of splits in both directions, and
 * the last one runs the quality calculator and the comparator themselves.
 */
#include "CompoundPage/SplitJudges/PageSplitComparator.h"
#include "CompoundPage/SplitJudges/PageSplitQualityCalculator.h"
#include "CompoundPage/SplitJudges/SplitComparatorFeaturesCalculator.h"
#include "CompoundPage/SplitJudges/SplitFeaturesCalculator.h"
#include "CompoundPage/Splits/PageSimpleSplit.h"
#include "PageModels/Test/PrintedPage.h"
#include "TableGrid/Test/DrawnTable.h"
#include "Toolset/Test/DrawnPage.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

#include <cmath>
#include <set>

using namespace Velmora;

namespace {

// Handed to the area as its text measures, whatever lines a test adds. Expected values divide by
// them: a gap of 40 is 40 / 20 = 2 text heights, or 40 / 30 = 1.3333 line spacings.
constexpr int textHeight = 20, lineSpacing = 30;

// A page that is one area, with objects where a test puts them. At 100 dpi.
class CAreaToSplit {
public:
    using CSplit = std::unique_ptr<const CPageSplit>;

    // A line is one word of small letters.
    CAreaToSplit& AddLines(const std::vector<CSRect>& rects, int textQuality = 1024)
    {
        // The quality is set on the word before the line fragment is built from it. The word goes
        // into the drawn page and the line into the area, so that both know the same text.
        for (const CSRect& rect : rects) {
            const auto word = drawn.AddWord(rect);
            word->TextQuality = CQuality(textQuality);
            const Vtl::CPtr<const CLineFragment> line = new CLineFragment(word);
            area.AddPartOf(*line);
        }
        // Returning the object lets a test chain several groups of lines, for example those above
        // and those below a cut.
        return *this;
    }
    // It runs along its longer side.
    CSeparatorVariant AddSeparator(TSeparatorVariantKind kind, const CSRect& rect)
    {
        // The separator is stored twice: in the page content, under its kind and direction, and as
        // a part of the area.
        CPageContent& content = *drawn.Content;
        // Height has to exceed width, so a square rect counts as horizontal.
        const bool isVertical = rect.Height() > rect.Width();
        // A kind that is none of the three named ends in the gradient separators.
        const CSeparatorVariant separator = kind == SVK_Black    ? add(content.BlackSeparators, rect, isVertical)
                                            : kind == SVK_Dotted ? add(content.DottedSeparators, rect, isVertical)
                                            : kind == SVK_White  ? add(content.WhiteSeparators, rect, isVertical)
                                                                 : add(content.GradientSeparators, rect, isVertical);
        area.AddPartOf(separator);
        return separator;
    }
    // Builds four black rules, 2 thick, along the inner edges of the rect. They are ordinary
    // separators of the page too, so a test can take one from the returned box and use it as the
    // side of a corner.
    CSeparatorsBox AddBox(const CSRect& rect)
    {
        CSeparatorsBox box;
        box.Rect = rect;
        // Indexed by TSide below, so the order left, top, right, bottom has to match the values of
        // that enumeration.
        const CSRect sides[] = {{rect.left, rect.top, rect.left + 2, rect.bottom},
            {rect.left, rect.top, rect.right, rect.top + 2}, {rect.right - 2, rect.top, rect.right, rect.bottom},
            {rect.left, rect.bottom - 2, rect.right, rect.bottom}};
        for (const TSide side : {S_Left, S_Top, S_Right, S_Bottom}) {
            box.Sides[side].Separators.Add(AddSeparator(SVK_Black, sides[side]));
            // Has to follow the Add, since the rect of a side is derived from the separators it
            // holds.
            box.Sides[side].UpdateRectFromSeparators();
        }
        area.AddPartOf(box);
        return box;
    }
    // Unlike lines and separators, a drawing goes into the page content only and isn't added to
    // the area as a part.
    void AddSolidDrawing(const CSRect& rect)
    {
        const Vtl::CPtr<CRasterComponent> drawing = new CRasterComponent(rect);
        // As many black pixels as the rect has points, which makes the drawing completely filled.
        drawing->BlackPixels = static_cast<int>(GetArea(rect));
        drawn.Content->DrawnComponents->Add(drawing);
        // One image serves all drawings of a page, so it is made for the first one only. It has
        // 100 by 60 cells, a tenth of the area's 1000 by 600 in each direction.
        if (!drawn.Content->DrawnExtendedImage) // all black
            drawn.Content->DrawnExtendedImage = ::Test::DrawPage(std::vector(60, std::string(100, '#')))->ExtendedImage;
    }
    // The zone is recorded in the page content and in the area, as separators are.
    void AddInvertedZone(const CSRect& rect)
    {
        const Vtl::CPtr<CInvertedZone> zone = new CInvertedZone(rect);
        drawn.Content->InvertedZones->Add(zone);
        area.AddPartOf(*zone);
    }
    // One above the other.
    void AddDots(const std::vector<CSRect>& rects)
    {
        // Makes a vertical dotted separator out of single dots. The list must not be empty and has
        // to be ordered, because the separator's rect is the union of the first and the last dot
        // only.
        const Vtl::CPtr<CRasterComponents> dots = new CRasterComponents;
        for (const CSRect& rect : rects)
            dots->Add(new CRasterComponent(rect));
        const Vtl::CPtr<CDottedSeparator> separator =
            new CDottedSeparator(rects.front() | rects.back(), true, CQuality::BestQuality);
        separator->Dots = dots;
        // Index true holds the vertical separators, as in add().
        drawn.Content->DottedSeparators[true]->Add(separator);
        area.AddPartOf(CSeparatorVariant(&*separator));
    }
    // Creates a document model from what has been drawn so far, so lines that the table should
    // find in it have to be added before. The table itself becomes a part of the area and not of
    // the drawn content.
    void AddTable(const CTableStructure& structure)
    {
        const Vtl::CPtr<const CTableDocumentModelObject> table =
            new CTableDocumentModelObject({&structure, CQuality::BestQuality}, drawn.Create());
        area.AddPartOf(*table);
    }

    // Takes the y-coordinates of the gap's two edges. Tests mostly pass the bottom of the line
    // above and the top of the line below, so the gap is exactly the free space between them.
    CSplit CutHorizontally(int top, int bottom) { return cut({top, bottom}, false); }
    // The same with x-coordinates: the right edge of the left text and the left edge of the right
    // one.
    CSplit CutVertically(int left, int right) { return cut({left, right}, true); }

    // Nothing may be added any more.
    const CJudgedArea& Judge()
    {
        // The first call does the work and later ones return the same object. Scores of several
        // cuts of one area therefore rest on one common state.
        if (!judged) {
            // The measures have to be set before the judged area is built from the area, and the
            // context has to exist by then too.
            area.SetTextMeasures(textHeight, lineSpacing);
            context = ::Test::MakeContext(drawn.Create());
            judged.emplace(context, area);
        }
        return *judged;
    }
    // Takes the feature's name without the "Score" that precedes it in the full name. Works for
    // splits made here and for ones a test constructs itself, such as corners and box cuttings.
    double Score(const CPageSplit& split, const std::string& name)
    {
        return score(CSplitFeaturesCalculator{Judge(), split}, "CompoundPageSplitFeatures", name);
    }
    // The order of the splits matters: for nearly all of these features, swapping them turns the
    // sign of the score.
    double Compare(const CPageSplit& first, const CPageSplit& second, const std::string& name)
    {
        return score(
            CSplitComparatorFeaturesCalculator{Judge(), first, second}, "CompoundPageSplitComparatorFeatures", name);
    }

private:
    // The collections come in pairs, index 0 for horizontal and 1 for vertical separators. The
    // element type is deduced from the collection inside decltype, which evaluates nothing, so the
    // collection may be empty.
    template<class TCollection>
    static CSeparatorVariant add(Vtl::CPtr<TCollection> (&separators)[2], const CSRect& rect, bool isVertical)
    {
        using TSeparator = std::remove_cvref_t<decltype(**separators[0]->begin())>;
        const Vtl::CPtr<TSeparator> separator = new TSeparator(rect, isVertical, CQuality::BestQuality);
        separators[isVertical]->Add(separator);
        // The variant points to the very object stored in the page content, not to a copy. Boxes
        // and corners built from it thus share their separators with the page.
        return static_cast<const TSeparator*>(&*separator);
    }
    CSplit cut(CSInterval gap, bool isVertical)
    {
        // Before the split is constructed, the text measures must be set and the content complete,
        // as the split is made from both the area and the page content. That is why a cut already
        // ends the adding.
        Judge();
        return std::make_unique<CPageSimpleSplit>(area, *drawn.Content, gap, isVertical);
    }
    template<class TCalculator>
    static double score(const TCalculator& calculator, const char* group, const std::string& name)
    {
        // A set with a single feature, so its value is at index 0. Any calculator works that
        // CalculateFeaturesOfSet accepts, which lets splits and pairs of splits share this
        // function.
        CFeaturesSet set;
        set.Add(CFeatureInfo::GetFullName(Vtl::FromUtf8(group), Vtl::FromUtf8("Score" + name)));
        return CalculateFeaturesOfSet<double>(calculator, set).GetValues()->GetAsDouble(0);
    }

    ::Test::CPlacedPage drawn;
    // The bounds within which tests place their rects. Scores that refer to the size of the
    // content use the box around what was added, not these 1000 by 600.
    CPageArea area{Image::CreateRegion({0, 0, 1000, 600})};
    // Declared before judged, which is built from it, and so destroyed after it.
    CDocumentModelContext context;
    // Empty until the first cut or score. That marks the time in which content may still be added.
    std::optional<CJudgedArea> judged;
};

// Value is the expected result, often written as a quotient of coordinates so that its origin
// stays visible.
struct CExpectedScore {
    const char* Name;
    double Value;
};

// Compares with a tolerance of 0.002, so that expected values may be rounded, as 1.3333 is for 4 /
// 3. The feature's name is printed on failure, since many scores are checked in one call.
void expectScores(CAreaToSplit& area, const CPageSplit& split, const std::vector<CExpectedScore>& scores)
{
    for (const auto& [name, value] : scores)
        EXPECT_NEAR(area.Score(split, name), value, 0.002) << name;
}

}

// Two columns, and a rule across them in the wide gap between their rows.
TEST(SplitFeatures, HorizontalCut)
{
    CAreaToSplit area;
    // The rows around the cut are split into columns, while the two rows below them run across.
    // Only the second column's left edge differs, 400 above and 420 below, which gives the two
    // rows different areas.
    area.AddLines({{100, 100, 300, 120}, {400, 100, 600, 120}, {100, 160, 300, 180}, {420, 160, 600, 180},
        {100, 200, 600, 220}, {100, 240, 600, 260}});
    // Lies within the gap from 120 to 160 and is the rule that supports the cut. The next one, at
    // 300, is the further rule below it.
    area.AddSeparator(SVK_Black, {100, 139, 600, 141});
    area.AddSeparator(SVK_Black, {110, 300, 590, 302});
    area.AddSeparator(SVK_White, {330, 100, 370, 180});
    area.AddSeparator(SVK_White, {700, 162, 720, 300});
    area.AddSeparator(SVK_Black, {800, 162, 802, 300});
    const auto split = area.CutHorizontally(120, 160);
    // The content spans x from 100 to 802 and y from 100 to 302, so it is 702 wide and 202 high.
    // The rule in the gap covers 500 of the 702. The row above has 2 * 200 * 20 = 8000 of text and
    // the row below 4000 + 3600 = 7600; with the two long lines of 10000 each, that makes 35600 in
    // all.
    expectScores(area, *split,
        {{"ByVertSplit", 0}, {"ByStraightSplitWidth", 2}, {"ByHorzSplitWidthAgainstInterlineDistance", 1.3333},
            {"ByKernelSize", 1.3333}, {"ByEmptyKernel", 0}, {"ByStraigtSplitElongation", 702 / 40.},
            {"ByStraightSplitDistanceToPageAreaBorder", 0}, {"ByHorzSplitWidthAgainstOtherSplitsWidth", 2},
            {"ByExplicitSeparatorsApprove", 500 / 702.}, {"ByGradientSeparatorsApprove", 0},
            {"ByParallelHorzSeparatorsCount", 1}, {"ByRulesBelowTopRule", 1}, {"ByExplicitPinkingSeparatorsCount", 0},
            {"ByTableLikeWhiteSeparatorsCount", 1}, {"ByTlikeVertWhiteSeparators", 1},
            {"ByTlikeVertBlackSeparators", 1}, {"ByLocalWhiteSeparatorsCount", 1}, {"ByInterWordGap", 1},
            {"BySuspiciousLinesPair", 0}, {"BySuspiciousLinesPairBySure", 1},
            {"ByTextLinesAreaProportion", 8000 / 7600.}, {"ByTableLikeWhiteHorzGap", 0},
            {"ByTextLinesArea", 35600 / (702. * 202)}, {"ByMaxLinesCountFromLeftOrRightOfVertSplit", 0}});
    // Here the gap holds the lower rule, at 300, and no further rule follows beneath it, so the
    // count of rules below drops to 0.
    expectScores(
        area, *area.CutHorizontally(260, 310), {{"ByParallelHorzSeparatorsCount", 1}, {"ByRulesBelowTopRule", 0}});
}

// Three rows beside two, with a rule between them.
TEST(SplitFeatures, VerticalCut)
{
    CAreaToSplit area;
    // Three lines of 180 * 20 on the left make 10800, two of 380 * 20 on the right make 15200.
    // That gives the proportions 3 / 2 = 1.5 for the counts, 152 / 108 for the areas and 380 / 180
    // for the widths.
    area.AddLines(
        {{100, 100, 280, 120}, {100, 140, 280, 160}, {100, 180, 280, 200}, {320, 100, 700, 120}, {320, 180, 700, 200}});
    // Runs from 90 to 210, past the first and the last line at both ends, so it supports the whole
    // cut and sets the height of the content to 120.
    area.AddSeparator(SVK_Black, {299, 90, 301, 210});
    // Stands in the gap between the two right lines and is 50 high, the 50 of the expected 1 - 50
    // / 120.
    area.AddSeparator(SVK_Black, {500, 125, 502, 175});
    area.AddSeparator(SVK_White, {710, 95, 720, 185});
    // Crosses the gap from 262 to 320, so it reaches into the left text and only touches the right
    // one.
    area.AddSeparator(SVK_Dotted, {262, 150, 320, 152});
    const auto split = area.CutVertically(280, 320);
    expectScores(area, *split,
        {{"ByVertSplit", 1}, {"ByHorzSplitWidthAgainstInterlineDistance", 0},
            {"ByMaxLinesCountFromLeftOrRightOfVertSplit", 3}, {"ByTextLinesCountProportion", 1.5},
            {"ByLinesVertGapLengths", 2}, {"ByTextLinesAreaProportion", 152 / 108.},
            {"ByVertSplitDispropotion", 380 / 180.}, {"ByExplicitSeparatorsApprove", 1},
            {"ByWhiteSeparatorsApprove", 0}, {"BySingleColumnVertSplit", 1 - 50 / 120.},
            {"BySeparatorsWithTheSameDirection", 2}, {"ByParallelWhiteSeparatorsCount", 0},
            {"ByManyDottedSeparatorsFromLeftOfVertsplit", 1}, {"ByExplicitPinkingSeparatorsCount", 1},
            {"ByTableLikeSeparatorsCount", 1}, {"ByFullContextWidthSeparatorIntersection", 0},
            {"ByTableLikeWhiteGaps", 0}, {"BySuspiciousLinesPair", 0}});
}

TEST(SplitFeatures, RulesOfTablesSideBySide)
{
    // Each table has a rule of its own full width, 180, near the top and one further down. The
    // lower ones differ in height, 200 and 170, so a pair needn't be level to count.
    const CSRect left(100, 130, 280, 132), leftBelow(100, 200, 280, 202), right(320, 130, 500, 132),
        rightBelow(320, 170, 500, 172);
    // The expected count is that of the side with fewer rules: two against one gives 1. Rules that
    // span both tables, or only single columns of one, aren't rules of a table beside another. A
    // rule across both at the bottom, at 240, even makes them one table and the score 0, while one
    // above both, at 80, changes nothing.
    const struct {
        const char* what;
        std::vector<CSRect> rules;
        int count;
    } cases[] = {
        {"two tables", {left, leftBelow, right, rightBelow}, 2},
        {"under a common headline", {left, leftBelow, right, rightBelow, {100, 80, 500, 82}}, 2},
        {"one on the right", {left, leftBelow, right}, 1},
        {"under single columns of the table", {left, leftBelow, {320, 130, 400, 132}, {420, 130, 500, 132}}, 0},
        {"one table", {left, leftBelow, right, rightBelow, {100, 240, 500, 242}}, 0},
    };
    for (const auto& [what, rules, count] : cases) {
        CAreaToSplit area;
        area.AddLines({{100, 100, 280, 120}, {320, 100, 500, 120}, {100, 220, 280, 240}, {320, 220, 500, 240}});
        for (const CSRect& rule : rules)
            area.AddSeparator(SVK_Black, rule);
        EXPECT_EQ(area.Score(*area.CutVertically(280, 320), "ByRulesOnBothSides"), count) << what;
        // The cut from 20 to 100 has both tables on its right and nothing on its left, so there
        // are no two sides to compare.
        EXPECT_EQ(area.Score(*area.CutVertically(20, 100), "ByRulesOnBothSides"), 0) << what << ", in the margin";
    }
}

// Rules stand over, between and under the two rows of both tables, and a line runs on over or under the tables. One of
// these begins lower.
TEST(SplitFeatures, LineAcrossTablesSideBySide)
{
    for (const bool isBelow : {false, true}) {
        SCOPED_TRACE(isBelow);
        CAreaToSplit area;
        // The right table stands 20 lower than the left one, in its rows as well as in its rules.
        area.AddLines({{100, 200, 280, 220}, {320, 220, 500, 240}, {100, 360, 280, 380}, {320, 380, 500, 400}});
        area.AddLines({isBelow ? CSRect(100, 450, 450, 470) : CSRect(100, 140, 450, 160)});
        // Three heights make three rules for each table: over the first row, between the rows and
        // under the second. This is the 3 expected below.
        for (const int y : {180, 260, 400}) {
            area.AddSeparator(SVK_Black, {100, y, 280, y + 2});
            area.AddSeparator(SVK_Black, {320, y + 20, 500, y + 22});
        }
        // The white gutter between the tables, from the first rule at 180 down to 430, where the
        // lowest of the cuts begins.
        area.AddSeparator(SVK_White, {280, 180, 320, 430});
        // This cut separates the tables from a line above them. With the line below instead,
        // nothing stands over the cut and the score is 0; the cut at 430 behaves the other way
        // round.
        EXPECT_EQ(area.Score(*area.CutHorizontally(160, 180), "ByRulesOnBothSides"), isBelow ? 0 : 3);
        // Runs between the rows, through both tables, so it isn't a border between tables and a
        // line in either case.
        EXPECT_EQ(area.Score(*area.CutHorizontally(280, 320), "ByRulesOnBothSides"), 0);
        EXPECT_EQ(area.Score(*area.CutHorizontally(430, 450), "ByRulesOnBothSides"), isBelow ? 3 : 0);
    }
}

// A box, and a corner whose rules end in it or reach out.
TEST(SplitFeatures, SeparatorsThatBelongTogether)
{
    CAreaToSplit area;
    const CSeparatorsBox box = area.AddBox({100, 100, 300, 300});
    CCornerSeparatorsFrame frame;
    // Begins at 560, 40 to the left of the corner at 600, and so reaches out of the frame. The
    // vertical rule covers only 60 of the frame's height of 300.
    frame.Horizontal = area.AddSeparator(SVK_Black, {560, 298, 1000, 300});
    frame.Vertical = area.AddSeparator(SVK_Black, {598, 300, 600, 360});
    frame.Rect = {600, 300, 1000, 600};
    // Only the frame varies between the corners tested. The inner region follows from its rect and
    // the other is a small fixed one.
    const auto cutCorner = [](const CCornerSeparatorsFrame& corner) {
        return CPageSplitBySeparatorsCorner(
            corner, Image::CreateRegion(corner.Rect), Image::CreateRegion({0, 0, 9, 9}));
    };
    // The frame's two sides measure 400 + 300 = 700. The horizontal rule covers all 400 of its
    // side, the part outside the frame not counted, and the vertical one 60, which makes 460 /
    // 700.
    expectScores(area, cutCorner(frame),
        {{"ByCornerFrameSplit", 1}, {"ByExplicitSeparatorsApprove", 460 / 700.}, {"ByCornerAsBoxpart", 0},
            {"ByCornerInsideBox", 0}, {"ByOutstandingSeparatorsFromCorner", 2 / 3.}, {"BySmallCornerSeparator", 0.5},
            {"BySeparatorsConglomerateIntersection", 0}, {"BySeparatorsBoxesCount", 1}});

    // Replaces the free vertical rule by the left side of the box itself, the same object that the
    // page holds. The corner now counts as part of the box, and its rect, from 90 to 200, cuts
    // through it.
    frame.Vertical = box.Sides[S_Left].Separators[0];
    frame.Rect = {90, 90, 200, 200};
    expectScores(area, cutCorner(frame), {{"ByCornerAsBoxpart", 1}, {"BySeparatorsConglomerateIntersection", 4}});

    // A cut through the box counts its four sides. One in which the upper side lies, from 90 to
    // 120 with the side at 100, counts none.
    const struct {
        const char* what;
        CAreaToSplit::CSplit split;
        int cutSeparators;
    } cases[] = {
        {"through the box", area.CutHorizontally(180, 220), 4},
        {"along its upper side", area.CutHorizontally(90, 120), 0},
    };
    for (const auto& [what, split, cutSeparators] : cases)
        EXPECT_EQ(area.Score(*split, "BySeparatorsConglomerateIntersection"), cutSeparators) << what;
    // Sides that stick out no more than a text height aren't cut.
    for (const auto& [right, cutSeparators] : {std::pair(280, 0), {279, 4}}) {
        // Only the copy's rect shrinks, its separators still run to 300. With the right edge at
        // 280 they stick out by 20, just the text height, and nothing is cut. At 279 it is 21, and
        // all four sides count.
        CSeparatorsBox smaller = box;
        smaller.Rect.right = static_cast<short>(right);
        EXPECT_EQ(
            area.Score(CPageSplitByBoxCutting(smaller, {}, {}), "BySeparatorsConglomerateIntersection"), cutSeparators);
    }
    expectScores(area, *area.CutVertically(400, 420), {{"ByBoxesSeparation", 0}, {"ByHorzSplitAlongBox", 0}});
    expectScores(area, *area.CutHorizontally(340, 400), {{"ByHorzSplitAlongBox", 2}});
}

TEST(SplitFeatures, LinesOfOneText)
{
    const struct {
        const char* what;
        std::vector<CSRect> above, below;
        CSRect rule;
        bool areNeighbours, areSurelyNeighbours;
        int textQuality = 1024;
    } cases[] = {
        {"line by line", {{100, 100, 300, 120}}, {{100, 140, 300, 160}}, {}, true, true},
        {"a line is missing", {{100, 100, 300, 120}}, {{100, 180, 300, 200}}, {}, false, true},
        {"too far apart", {{100, 100, 300, 120}}, {{100, 220, 300, 240}}, {}, false, false},
        {"nearly", {{100, 100, 300, 120}}, {{100, 210, 300, 230}}, {}, false, true},
        {"nearly, and a rule between", {{100, 100, 300, 120}}, {{100, 210, 300, 230}}, {100, 160, 300, 162}, false,
            false},
        {"a rule beside them", {{100, 100, 300, 120}}, {{100, 210, 300, 230}}, {300, 160, 600, 162}, false, true},
        {"in two columns", {{100, 100, 300, 120}}, {{300, 140, 500, 160}}, {}, false, false},
        {"a headline", {{100, 60, 300, 100}}, {{100, 239, 300, 259}}, {}, false, true},
        {"hardly text", {{100, 100, 300, 120}}, {{100, 199, 300, 219}}, {}, false, true, 340},
        {"hardly text, more than a line apart", {{100, 100, 300, 120}}, {{100, 200, 300, 220}}, {}, false, false, 340},
        {"a poster", {{100, 50, 300, 100}}, {{100, 150, 300, 170}}, {}, false, false},
    };
    for (const auto& [what, above, below, rule, areNeighbours, areSurelyNeighbours, textQuality] : cases) {
        SCOPED_TRACE(what);
        CAreaToSplit area;
        area.AddLines(above, textQuality).AddLines(below, textQuality);
        // A case without a rule leaves the rect empty.
        if (!rule.IsEmpty())
            area.AddSeparator(SVK_Black, rule);
        // The gap follows from the first line of each list, so a case states only where its lines
        // stand.
        const auto split = area.CutHorizontally(above[0].bottom, below[0].top);
        EXPECT_EQ(area.Score(*split, "BySuspiciousLinesPair"), areNeighbours);
        EXPECT_EQ(area.Score(*split, "BySuspiciousLinesPairBySure"), areSurelyNeighbours);
    }
}

TEST(SplitFeatures, TextsShiftedAgainstEachOther)
{
    // The score is the share of the lower text that has nothing above it. In "partly" the lower
    // line runs from 100 to 300 and the upper one begins at 250: 150 of 200 are free, which gives
    // 0.75. A short last line doesn't count as shifted if a longer line of its paragraph stands
    // closely above it, but it does if that line is 40 away, as far as the cut is wide.
    const struct {
        const char* what;
        std::vector<CSRect> lines;
        double shift;
    } cases[] = {
        {"side by side", {{400, 100, 600, 120}, {100, 160, 300, 180}}, 1},
        {"partly", {{250, 100, 600, 120}, {100, 160, 300, 180}}, 0.75},
        {"below the last line of a paragraph", {{100, 60, 600, 80}, {100, 100, 200, 120}, {300, 160, 400, 180}}, 0},
        {"below a line that stands as far from the one above",
            {{100, 40, 600, 60}, {100, 100, 200, 120}, {300, 160, 400, 180}}, 1},
        {"a formula and its number", {{100, 100, 200, 120}, {300, 160, 500, 180}, {580, 160, 600, 180}}, 1},
        {"a heading above a row of a table",
            {{100, 100, 200, 120}, {300, 160, 340, 180}, {440, 160, 480, 180}, {580, 160, 600, 180}}, 0},
        {"nothing below", {{100, 100, 200, 120}}, 0},
    };
    for (const auto& [what, lines, shift] : cases) {
        CAreaToSplit area;
        area.AddLines(lines);
        EXPECT_EQ(area.Score(*area.CutHorizontally(120, 160), "ByShiftOfTexts"), shift) << what;
    }
}

TEST(SplitFeatures, TextBetweenTables)
{
    // The row above the cut has gutters from 300 to 400 and from 460 to 540. sameColumns repeats
    // both, while otherColumns has a single one, from 180 to 260.
    const std::vector<CSRect> sameColumns = {{100, 260, 300, 280}, {400, 260, 460, 280}, {540, 260, 600, 280}},
                              otherColumns = {{100, 260, 180, 280}, {260, 260, 600, 280}};
    // Counts the gutters that the text closes between two tables with the same columns. A line
    // from 100 to 600 closes both. One from 100 to 350 reaches into the first gutter without
    // closing it and scores 0. The paragraph may follow a heading at a distance of 20, but not at
    // 40, and without a table below there is nothing to close.
    const struct {
        const char* what;
        std::vector<CSRect> text, table;
        int closedColumns;
    } cases[] = {
        {"a paragraph", {{100, 160, 600, 180}, {100, 200, 200, 220}}, sameColumns, 2},
        {"a heading and a paragraph", {{100, 160, 200, 180}, {100, 200, 600, 220}}, sameColumns, 2},
        {"a heading of rows", {{100, 160, 350, 180}}, sameColumns, 0},
        {"a heading of columns", {{400, 160, 600, 180}, {100, 200, 600, 220}}, sameColumns, 0},
        {"a heading and, further below, a paragraph", {{100, 160, 200, 180}, {100, 220, 600, 240}}, sameColumns, 0},
        {"a table with other columns", {{100, 160, 600, 180}}, otherColumns, 0},
        {"a paragraph below the last table", {{100, 160, 600, 180}}, {}, 0},
    };
    for (const auto& [what, text, table, closedColumns] : cases) {
        CAreaToSplit area;
        // The row above the cut, then the text, then the row of the second table. The cut lies
        // directly under the first row in each case.
        area.AddLines({{100, 100, 300, 120}, {400, 100, 460, 120}, {540, 100, 600, 120}}).AddLines(text);
        area.AddLines(table);
        EXPECT_EQ(area.Score(*area.CutHorizontally(120, 160), "ByClosedColumns"), closedColumns) << what;
    }
}

TEST(SplitFeatures, PhotographsSideBySide)
{
    // Two filled drawings of equal size and height, 40 apart. The same pair scores 0 once each
    // lies in an inverted zone.
    for (const bool areInverted : {false, true}) { // the dark head of a table
        CAreaToSplit area;
        for (const CSRect& rect : {CSRect(100, 100, 300, 200), CSRect(340, 100, 540, 200)}) {
            area.AddSolidDrawing(rect);
            if (areInverted)
                area.AddInvertedZone(rect);
        }
        EXPECT_EQ(area.Score(*area.CutVertically(300, 340), "ByPhotosSideBySide"), !areInverted);
    }
}

// Only the pieces that overlap are one, and as high as the photograph beside them.
TEST(SplitFeatures, PhotographInPieces)
{
    // The upper piece ends at 160. A lower one that begins at 140 overlaps it, and together they
    // reach from 100 to 200 like the drawing on the right. One that begins at 170 leaves a gap of
    // 10, so the left side has two pieces, neither as high as its neighbour.
    for (const int lowerTop : {140, 170}) {
        SCOPED_TRACE(lowerTop);
        CAreaToSplit area;
        for (const CSRect& rect :
            {CSRect(100, 100, 300, 160), CSRect(100, lowerTop, 300, 200), CSRect(340, 100, 540, 200)})
            area.AddSolidDrawing(rect);
        EXPECT_EQ(area.Score(*area.CutVertically(300, 340), "ByPhotosSideBySide"), lowerTop < 160);
    }
}

TEST(SplitFeatures, TitleBelow)
{
    // The score is 0.7 of the line's height in text heights: 0.7 * 40 / 20 = 1.4, and 0.7 * 28 /
    // 20 = 0.98. An icon, higher than it is wide, is passed over in favour of the text beside it,
    // 20 high, which gives 0.7. Something lower beside a wide title makes the score 0, whereas two
    // words of equal height count as one title.
    const struct {
        const char* what;
        std::vector<CSRect> lines;
        double height;
    } cases[] = {
        {"a title in capitals above a text", {{100, 160, 400, 200}, {100, 240, 600, 260}}, 1.4},
        {"in two words", {{100, 160, 200, 200}, {240, 160, 400, 200}}, 1.4},
        {"an icon beside a text", {{100, 160, 130, 200}, {150, 170, 400, 190}}, 0.7},
        {"a title beside something", {{100, 160, 400, 200}, {500, 160, 600, 180}}, 0},
        {"capitals of the usual text", {{100, 160, 400, 188}, {100, 240, 600, 280}}, 0.98},
        {"nothing", {}, 0},
    };
    for (const auto& [what, lines, height] : cases) {
        CAreaToSplit area;
        area.AddLines({{100, 100, 300, 120}, {500, 100, 600, 120}}).AddLines(lines);
        EXPECT_DOUBLE_EQ(area.Score(*area.CutHorizontally(120, 160), "ByTitleBelow"), height) << what;
    }
}

TEST(SplitFeatures, ColumnsThatEndAtTitle)
{
    // Stands directly under the cut in each case and ends at 260, so it doesn't reach the second
    // or the third column above.
    const std::vector<CSRect> title = {{100, 180, 260, 200}};
    // A column above the cut is aligned if a line below the title shares its left or its right
    // edge. In the first case 100 and 700 recur, but the column from 400 to 470 meets only 300 to
    // 360 and 450 to 520, which leaves 1. A line across the whole width leaves none unaligned, and
    // without any lines below all three are.
    const struct {
        const char* what;
        std::vector<CSRect> linesBelowTitle;
        int unalignedColumns;
    } cases[] = {
        {"a table below an address and numbers",
            {{100, 220, 200, 240}, {300, 220, 360, 240}, {450, 220, 520, 240}, {620, 220, 700, 240}}, 1},
        {"a list that goes on, numbers aligned at the right",
            {{100, 220, 260, 240}, {420, 220, 470, 240}, {670, 220, 700, 240}}, 0},
        {"a paragraph", {{100, 220, 700, 240}}, 0},
        {"nothing", {}, 3},
    };
    for (const auto& [what, lines, unalignedColumns] : cases) {
        CAreaToSplit area;
        area.AddLines({{100, 100, 200, 120}, {400, 100, 470, 120}, {600, 100, 700, 120}}).AddLines(title);
        area.AddLines(lines);
        EXPECT_EQ(area.Score(*area.CutHorizontally(120, 180), "ByUnalignedColumns"), unalignedColumns) << what;
    }
}

// Below a paragraph, the last line of which ends before the gap.
TEST(SplitFeatures, TextBesideTable)
{
    // Returns count rows, each 20 high with one line per column, the tops step apart. The order is
    // row by row from the top.
    const auto placeRows = [](const std::vector<CSInterval>& columns, int top, int step, int count) {
        std::vector<CSRect> lines;
        for (int y = top; y < top + count * step; y += step) {
            for (const CSInterval column : columns)
                lines.push_back({column.start, y, column.end, y + 20});
        }
        return lines;
    };
    const std::vector<CSInterval> text = {{100, 420}}, columns = {{480, 580}, {640, 700}};
    // Two columns with the same step of 30, the first 8 lower than the second. The second is level
    // with the text on the left, as both start at 200.
    std::vector<CSRect> article = placeRows({{480, 580}}, 208, 30, 8);
    std::ranges::copy(placeRows({{600, 700}}, 200, 30, 8), std::back_inserter(article));
    const struct {
        const char* what;
        std::vector<CSRect> left, right;
        double unlevel;
    } cases[] = {
        {"rows of their own", placeRows(text, 200, 30, 8), placeRows(columns, 208, 37, 6), 5 / 6.},
        {"rows of one table", placeRows(text, 200, 37, 6), placeRows(columns, 200, 37, 6), 0},
        {"rows with several lines in the first column", placeRows(text, 200, 30, 10), placeRows(columns, 200, 60, 5),
            0},
        {"two texts", placeRows(text, 200, 30, 8), placeRows({{480, 700}}, 208, 37, 6), 0},
        {"names that a slanting page has lowered", placeRows({{180, 420}}, 208, 37, 6), placeRows(columns, 200, 37, 6),
            0},
        {"an article in columns, one of which is level with the text", placeRows(text, 200, 30, 8), article, 1},
    };
    for (const auto& [what, left, right, unlevel] : cases) {
        SCOPED_TRACE(what);
        CAreaToSplit area;
        area.AddLines({{100, 100, 700, 120}, {100, 130, 300, 150}}).AddLines(left).AddLines(right);
        // The gutter between the two sides. It begins at 120, beside the short last line of the
        // paragraph, and so runs through the gap that is cut.
        area.AddSeparator(SVK_White, {420, 120, 480, 500});
        EXPECT_DOUBLE_EQ(area.Score(*area.CutHorizontally(150, 200), "ByUnlevelTexts"), unlevel);
        // The same two sides without the paragraph, now parted by a vertical cut through the
        // gutter. Both directions of cut have to give the same score for the same arrangement.
        CAreaToSplit pair;
        pair.AddLines(left).AddLines(right);
        EXPECT_DOUBLE_EQ(pair.Score(*pair.CutVertically(420, 480), "ByUnlevelTexts"), unlevel);
    }
}

// They would be columns of a table beside another.
TEST(SplitFeatures, SpecksInPhotographsAreNoText)
{
    CAreaToSplit area;
    // The rows of the table start at 120, 160 and so on. The lines on the left start at 100, 140
    // and so on, half a step apart from them, so no row is level with a line.
    for (int y = 100; y < 500; y += 40)
        area.AddLines({{480, y + 20, 580, y + 40}, {640, y + 20, 700, y + 40}});
    for (int y = 100; y < 300; y += 40)
        area.AddLines({{100, y, 420, y + 20}});
    area.AddSolidDrawing({100, 300, 420, 500});
    // Three columns of small marks that lie wholly inside the drawing. Taken for text they would
    // make the left side look like a table as well; the score stays 1 because they are left out.
    for (int y = 310; y < 480; y += 30)
        area.AddLines({{110, y, 130, y + 20}, {200, y, 220, y + 20}, {300, y, 320, y + 20}});
    EXPECT_EQ(area.Score(*area.CutVertically(420, 480), "ByUnlevelTexts"), 1);
}

TEST(SplitFeatures, BlanksToBeFilledIn)
{
    // A rule counts as a blank if it lies closely above the next line, 6 in the first case, or if
    // it continues one that starts after a word at its foot, as 118 to 120 does beside a word that
    // ends at 120. A rule 40 below one line and 38 above the next is a border. A vertical rule at
    // the end of both blanks makes them a grid, and the score 0.
    const struct {
        const char* what;
        std::vector<CSRect> lines, rules;
        CSInterval gap;
        bool isBlank;
    } cases[] = {
        {"what to write stands below", {{100, 100, 300, 120}, {100, 158, 300, 178}}, {{100, 150, 700, 152}}, {120, 158},
            true},
        {"a border", {{100, 100, 300, 120}, {100, 200, 300, 220}}, {{100, 160, 700, 162}}, {120, 200}, false},
        {"after a word, and on the next line", {{100, 100, 200, 120}, {100, 200, 300, 220}},
            {{210, 118, 600, 120}, {100, 150, 600, 152}}, {120, 200}, true},
        {"the same in a grid", {{100, 100, 200, 120}, {100, 200, 300, 220}},
            {{210, 118, 600, 120}, {100, 150, 600, 152}, {598, 118, 600, 230}}, {120, 200}, false},
    };
    for (const auto& [what, lines, rules, gap, isBlank] : cases) {
        CAreaToSplit area;
        area.AddLines(lines);
        for (const CSRect& rule : rules)
            area.AddSeparator(SVK_Black, rule);
        EXPECT_EQ(area.Score(*area.CutHorizontally(gap.start, gap.end), "ByBlankSeparator"), isBlank) << what;
    }
}

// Every split beside every other, and beside itself.
TEST(SplitComparatorFeatures, SpeakForOneOfBoth)
{
    CAreaToSplit area;
    // The content is chosen so that each comparator feature finds at least one pair of splits on
    // which it isn't 0. An object removed from here can silence a feature, which the end of the
    // test reports.
    area.AddLines(
        {{100, 100, 280, 120}, {320, 100, 500, 120}, {100, 150, 280, 170}, {320, 160, 500, 180}, {100, 220, 280, 240}});
    const CSeparatorsBox box = area.AddBox({600, 100, 900, 300});
    // Ends at 610, past the left side of the box at 600, so the two meet and can form the corner
    // used below.
    const CSeparatorVariant rule = area.AddSeparator(SVK_Black, {100, 140, 610, 142});
    area.AddSeparator(SVK_Black, {105, 400, 605, 402});
    area.AddSeparator(SVK_Black, {100, 121, 280, 123}); // underlines the words above
    area.AddSeparator(SVK_White, {285, 100, 315, 180});
    area.AddSeparator(SVK_Dotted, {270, 195, 330, 197});
    area.AddSeparator(SVK_Dotted, {284, 110, 316, 112}); // leads from one text to the next
    area.AddDots({{292, 105, 302, 115}, {292, 165, 302, 175}});
    area.AddTable(*::Test::DrawTable(std::vector<std::string>(20, "AA|BB")).Structure);
    CCornerSeparatorsFrame frame;
    frame.Horizontal = rule;
    frame.Vertical = box.Sides[S_Left].Separators[0];
    frame.Rect = {0, 0, 600, 140};
    // Differs from the first corner only in its horizontal rule, which is now the box's own upper
    // side. Both sides of this corner thus belong to the box.
    CCornerSeparatorsFrame frameOfBox = frame;
    frameOfBox.Horizontal = box.Sides[S_Top].Separators[0];
    // Stands in for the regions of all box and corner splits here, since what counts is their kind
    // and their separators.
    const auto region = Image::CreateRegion({0, 0, 100, 100});

    std::vector<CAreaToSplit::CSplit> splits;
    splits.push_back(area.CutHorizontally(120, 150));
    splits.push_back(area.CutHorizontally(180, 220));
    splits.push_back(area.CutVertically(280, 320));
    splits.push_back(area.CutVertically(510, 600));
    splits.push_back(area.CutVertically(10, 60));
    splits.push_back(std::make_unique<CPageSplitByBoxInternal>(box, region));
    splits.push_back(std::make_unique<CPageSplitByBoxCutting>(box, CQuality::BestQuality, CRegions{region}));
    for (const CCornerSeparatorsFrame& corner : {frame, frameOfBox})
        splits.push_back(std::make_unique<CPageSplitBySeparatorsCorner>(corner, region, region));

    const CFeaturesSet single = CFeaturesSet::GetGroup(u"CompoundPageSplitFeatures");
    const CFeaturesSet set = CFeaturesSet::GetGroup(u"CompoundPageSplitComparatorFeatures");
    // The two sizes have to be adapted whenever a feature is added to a group or removed from it.
    EXPECT_EQ(single.Size(), 87);
    EXPECT_EQ(set.Size(), 32);
    std::set<int> speaking;
    for (const auto& first : splits) {
        // Scores of the single splits are only required to be finite, so a division by an empty
        // side or a zero length would show up here for any kind of split.
        const auto scores = CalculateFeaturesOfSet<double>(CSplitFeaturesCalculator{area.Judge(), *first}, single);
        for (int i = 0; i < single.Size(); ++i)
            EXPECT_TRUE(std::isfinite(scores.GetValues()->GetAsDouble(i))) << Vtl::ToUtf8(single.GetName(i));
        for (const auto& second : splits) {
            const auto compare = [&](const CPageSplit& a, const CPageSplit& b) {
                return CalculateFeaturesOfSet<double>(CSplitComparatorFeaturesCalculator{area.Judge(), a, b}, set)
                    .GetValues();
            };
            // Each pair is computed in both orders, and the values are compared feature by
            // feature.
            const auto scores = compare(*first, *second), swapped = compare(*second, *first);
            for (int i = 0; i < set.Size(); ++i) {
                const double score = scores->GetAsDouble(i);
                // Swapping the splits has to turn the sign of a score, or the judgement would
                // depend on the order of the arguments. The feature named here describes the pair
                // as a whole and keeps its value.
                const bool hasDirection = !set.GetName(i).ends_with(u"ByStraightSplitsAlongCorner");
                EXPECT_EQ(swapped->GetAsDouble(i), hasDirection ? -score : score) << Vtl::ToUtf8(set.GetName(i));
                // The loops also pair each split with itself; first and second then refer to the
                // same pointer, and a split must not be better or worse than itself.
                EXPECT_TRUE(score == 0 || first != second) << Vtl::ToUtf8(set.GetName(i));
                if (score != 0)
                    speaking.insert(i);
            }
        }
    }
    // Collects the names of all features that were 0 for every pair, so that one failure lists
    // them together.
    std::string silent;
    for (int i = 0; i < set.Size(); ++i) {
        if (!speaking.contains(i))
            silent += Vtl::ToUtf8(set.GetName(i)) + " ";
    }
    EXPECT_EQ(silent, "");
}

TEST(SplitComparatorFeatures, HorizontalAgainstVerticalCut)
{
    // In "gaps of their own" the left column is free from 85 to 130 and the right one from 120 to
    // 130, so the gaps differ and the score speaks against the horizontal cut. In the next pair
    // the gutter is 40 wide, like the gap between the rows, and then 120, which takes away the
    // horizontal cut's advantage. The last pair sets texts 100 and 300 wide side by side, then
    // leaves one side empty, which gives 0.
    const struct {
        const char* what;
        std::vector<CSRect> lines;
        CSInterval rows, columns; // of the gaps
        const char* feature;
        double score; // for the horizontal cut
    } cases[] = {
        {"one gap through both columns",
            {{100, 100, 280, 120}, {320, 100, 500, 120}, {100, 160, 280, 180}, {320, 160, 500, 180}}, {120, 160},
            {280, 320}, "ByIndependentAreasFromLeftAndRightFromVertSplit", 0},
        {"gaps of their own", {{100, 65, 280, 85}, {320, 100, 500, 120}, {100, 130, 280, 150}, {320, 130, 500, 150}},
            {120, 130}, {280, 320}, "ByIndependentAreasFromLeftAndRightFromVertSplit", -1},
        {"few lines side by side, gaps alike", {{100, 100, 280, 120}, {320, 100, 500, 120}, {100, 160, 500, 180}},
            {120, 160}, {280, 320}, "ByShortVertSplitVsThickerHorzSplit", 1},
        {"a much wider gutter", {{100, 100, 280, 120}, {400, 100, 500, 120}, {100, 160, 500, 180}}, {120, 160},
            {280, 400}, "ByShortVertSplitVsThickerHorzSplit", 0},
        {"narrow beside wide", {{100, 100, 200, 120}, {240, 100, 540, 120}}, {120, 160}, {200, 240},
            "ByVertSplitDisproportionVsHorzSplit", 2},
        {"nothing on one side", {{100, 100, 200, 120}}, {120, 160}, {200, 240}, "ByVertSplitDisproportionVsHorzSplit",
            0},
    };
    for (const auto& [what, lines, rows, columns, feature, score] : cases) {
        CAreaToSplit area;
        area.AddLines(lines);
        // The horizontal cut is passed first, so a positive score speaks for it and a negative one
        // for the vertical cut.
        const auto horizontal = area.CutHorizontally(rows.start, rows.end);
        EXPECT_DOUBLE_EQ(area.Compare(*horizontal, *area.CutVertically(columns.start, columns.end), feature), score)
            << what;
    }
}

// Far above the text a letterhead ends at a sure border. Between the lines of a text there is none.
TEST(SplitJudges, ChooseTheRuledBorder)
{
    CAreaToSplit area;
    // The gaps between these lines are 280, 20 and 130. The rule at 199 to 201 lies in the widest
    // one.
    area.AddLines({{100, 10, 600, 30}, {100, 310, 600, 330}, {100, 350, 600, 370}, {100, 500, 600, 520}});
    area.AddSeparator(SVK_Black, {100, 199, 600, 201});
    const auto ruled = area.CutHorizontally(30, 310), inText = area.CutHorizontally(330, 350);
    const auto white = area.CutHorizontally(370, 500);

    const CJudgedArea& judged = area.Judge();
    // On the first pass the ruled gap gets the best quality and the white one the worst. A plain
    // white gap has a chance only on the second pass, where it has to exceed 512, while the gap of
    // 20 inside the text stays at the worst.
    const CPageSplitQualityCalculator first(judged.Context, judged.Area, /*isFirstPass*/ true);
    const CPageSplitQualityCalculator second(judged.Context, judged.Area, /*isFirstPass*/ false);
    EXPECT_EQ(first.CalculateQuality(*ruled), CQuality::BestQuality);
    EXPECT_EQ(first.CalculateQuality(*white), CQuality::WorstQuality);
    EXPECT_GT(second.CalculateQuality(*white), CQuality(512));
    EXPECT_EQ(second.CalculateQuality(*inText), CQuality::WorstQuality);

    const CPageSplitComparator comparator(judged.Context, judged.Area);
    // Asked in both orders, so that a comparator that merely prefers its first argument would
    // fail.
    EXPECT_TRUE(comparator.IsFirstBetter(*ruled, *white));
    EXPECT_FALSE(comparator.IsFirstBetter(*white, *ruled));
}
