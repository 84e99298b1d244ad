/*
 * Decides which large letters at the left of a column are drop caps, and what becomes of the rest.
 * Correct proposes hypotheses, from paragraphs that carry a drop cap and from left incuts, and
 * judge splits them into accepted and rejected. The rejected ones are detached and turned into
 * incuts or leftover fragments; then the accepted ones are attached. The order matters, because
 * several hypotheses may claim one paragraph. The paragraphs must come in calculated and by top.
 */
#include "Text/Paragraphs/ParagraphDropCapsCorrector.h"

#include "Lines/DropCapExpert.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Numbers/Units.h"

#include <optional>
#include <ranges>

namespace Velmora {

namespace {

using CComponents = CDropCapDocumentModelObject::CComponents;

constexpr CQuality minQuality{512};
constexpr int minSizeInLineHeights = 2;
constexpr int maxDistanceInLineHeights = 10;
constexpr int partsOfIncutPerStrangerPart = 8; // of the area of its fragments, so much may be no drop cap
constexpr int maxStrangerSizeInPoints = 16;    // the side of a square: what may stand around a new incut

// Paragraphs holds at least one entry, and its last is the lowest, which receives the drop cap in
// attach. Several hypotheses may share a paragraph until rejectRivals has run.
struct CDropCapHypothesis {
    CSRect Rect;
    CComponents Components;
    CParagraphs Paragraphs; // those beside it, by top
    CQuality Quality = CQuality::BestQuality;
};

using CHypotheses = Vtl::CArray<CDropCapHypothesis>;

// Proposing

bool standsAsDropCap(const CSRect& rect, const CParagraphDocumentModelObject& paragraph)
{
    const CLineDocumentModelObject& first = *paragraph.GetLines().front();
    const int distance = first.GetRect().left - rect.right;
    // The text has to start beside the letter and go on below it, so a letter that reaches the
    // paragraph's bottom fails. A negative distance means that the letter extends past the start
    // of the first line.
    return Intersects(GetRows(rect), first.GetRange()) && rect.bottom < paragraph.GetRect().bottom && distance >= 0 &&
           distance < maxDistanceInLineHeights * first.GetHeight() &&
           std::max(rect.Width(), rect.Height()) >= minSizeInLineHeights * paragraph.GetLineHeight() &&
           std::ranges::none_of(
               paragraph.GetLines(), [&](const auto& line) { return Intersects(line->GetRect(), rect); });
}

// The fragments, from the text outwards, of the one letter that is nearly all there is in the incut. Else none.
CComponents findLetter(const CSRect& incut, const CParagraphDocumentModelObject& paragraph,
    const Corvaine::IPageObjects& page, const CDropCapExpert& expert)
{
    const auto inside = CollectObjectsInside(*page.GetContent()->WordFragments, incut);
    CComponents letter;
    // Fragments are tested one at a time, so a small part of a letter fails the size test and
    // counts as a stranger below.
    for (const CWordFragment* fragment : inside) {
        if (standsAsDropCap(fragment->GetRect(), paragraph) && expert.GetQuality(*fragment) >= minQuality)
            letter.Add(fragment);
    }
    // If the fragments cover 800 square pixels, a letter of 700 passes, since 8 * 100 is not more
    // than 800, and one of 699 fails. In an empty incut nothing is rejected here, but the letter
    // stays empty.
    const long long totalArea = SumRectAreas(inside);
    if (partsOfIncutPerStrangerPart * (totalArea - SumRectAreas(letter)) > totalArea)
        return {};

    // Going from right to left, a fragment has to meet the bounds of those before it, or this is
    // not one letter. Equal inversion lets attach take that of the first component for the whole
    // drop cap.
    Vtl::QuickSort(letter, ByRight);
    std::ranges::reverse(letter);
    CSRect bounds;
    for (const auto& fragment : letter) {
        if (fragment->IsInverted != letter[0]->IsInverted ||
            (!bounds.IsEmpty() && !Intersects(bounds, fragment->GetRect())))
            return {};
        bounds |= fragment->GetRect();
    }
    return letter;
}

// The paragraphs from the top of a letter down to the given one, by top. None if the letter begins in the middle of a
// paragraph, or if they differ in inversion.
CParagraphs collectParagraphsBeside(int top, const CParagraphs& paragraphs, int last)
{
    // The given paragraph needs no check of its own, since standsAsDropCap has already matched its
    // first line with the rows of the letter.
    int first = last;
    for (; first > 0 && paragraphs[first - 1]->GetLines().back()->GetBottom() > top; --first) {
        const auto& above = paragraphs[first - 1];
        // With the letter's top at 100, a paragraph whose lines end at 90 and 120 was running
        // before the letter began, so there is no drop cap. One whose lines end at 110 and 140 is
        // taken in. Inversion must agree because attach puts the lines into one paragraph.
        if (above->GetLines().front()->GetBottom() <= top || above->IsInverted() != paragraphs[last]->IsInverted())
            return {};
    }
    CParagraphs beside(paragraphs.begin() + first, paragraphs.begin() + last + 1);
    Vtl::QuickSort(beside, ByTop);
    return beside;
}

CHypotheses proposeHypotheses(const CParagraphs& paragraphs, const CTextColumnIncuts& incuts,
    const Corvaine::IPageObjects& page, const CDropCapExpert& expert)
{
    CHypotheses hypotheses;
    for (const auto& paragraph : paragraphs) {
        if (const auto& dropCap = paragraph->GetDropCap())
            hypotheses.Add({dropCap->GetRect(), dropCap->GetComponents(), {paragraph}});
    }

    // The incuts come by top, so the search for the lowest paragraph goes on past the one that the
    // previous letter took. From there collectParagraphsBeside may still go up to paragraphs that
    // are already claimed.
    int firstUnused = 0;
    for (const CTextColumnIncut& incut : incuts) {
        if (!incut.IsLeft() || firstUnused == paragraphs.Size())
            continue;
        // Finds the last paragraph that begins above the bottom of the incut. For an incut in rows
        // 100 to 200 and paragraphs that begin at 90, 150 and 210, it is the second.
        int last = firstUnused;
        while (last + 1 < paragraphs.Size() && paragraphs[last + 1]->GetLines().front()->GetTop() < incut.Rect.bottom)
            ++last;
        // The paragraph at firstUnused was not tested and may lie wholly below the incut; one
        // found by the loop may end above it.
        if (GetVertOverlap(paragraphs[last]->GetRect(), incut.Rect) == 0)
            continue;
        const CComponents letter = findLetter(incut.Rect, *paragraphs[last], page, expert);
        if (letter.empty())
            continue;
        const CSRect rect = GetBoundingRect(letter);
        const CParagraphs beside = collectParagraphsBeside(rect.top, paragraphs, last);
        if (!beside.empty()) {
            hypotheses.Add({rect, letter, beside});
            firstUnused = last + 1;
        }
    }
    return hypotheses;
}

// Judging

// The drop caps of a column are equally high. A height is impossible if it misses the mean by the mean / strictness.
void rateHeights(CHypotheses& hypotheses, int strictness)
{
    if (hypotheses.empty())
        return;
    long long sum = 0;
    for (const CDropCapHypothesis& hypothesis : hypotheses)
        sum += hypothesis.Rect.Height();
    // With strictness 1 the heights 50, 50 and 200 have the mean 100 and the band 0, 50, 150, 200,
    // so the third lies at its outer end. Without the third, strictness 2 gives the mean 50 and
    // the band 25, 38, 62, 75.
    const int mean = static_cast<int>(Vtl::RoundDiv(sum, hypotheses.Size())), tolerance = mean / strictness;
    const CFuzzyIntervalBase<int> band(mean - tolerance, mean - tolerance / 2, mean + tolerance / 2, mean + tolerance);
    for (CDropCapHypothesis& hypothesis : hypotheses)
        hypothesis.Quality = hypothesis.Quality * band.GetMembership(hypothesis.Rect.Height());
}

// Copies before it erases, since Correct still has to release the fragments of the rejected ones.
void rejectWeak(CHypotheses& hypotheses, CHypotheses& rejected)
{
    const auto isWeak = [](const CDropCapHypothesis& hypothesis) { return hypothesis.Quality < minQuality; };
    std::ranges::copy_if(std::views::reverse(hypotheses), std::back_inserter(rejected), isWeak);
    std::erase_if(hypotheses, isWeak);
}

// A paragraph goes to the best of those that claim it.
void rejectRivals(CHypotheses& hypotheses, CHypotheses& rejected)
{
    // With the best first, a hypothesis loses only to one that stays itself. If A beats B, and C
    // shares a paragraph with B but none with A, C is kept, since B is gone before its turn.
    Vtl::QuickSort(hypotheses, [](const auto& a, const auto& b) { return a.Quality > b.Quality; });
    for (int i = 0; i < hypotheses.Size(); ++i) {
        for (int j = i + 1; j < hypotheses.Size(); ++j) {
            const CParagraphs& claimed = hypotheses[j].Paragraphs;
            if (std::ranges::find_first_of(claimed, hypotheses[i].Paragraphs) != claimed.end()) {
                rejected.Add(std::move(hypotheses[j]));
                hypotheses.DeleteAt(j--);
            }
        }
    }
}

// Leaves the accepted ones, the best first, and returns the others.
CHypotheses judge(CHypotheses& hypotheses, const CDropCapExpert& expert)
{
    CHypotheses rejected;
    // This round screens out heights that would distort the mean of the later one. Its ratings
    // don't last, as the expert's quality replaces them.
    rateHeights(hypotheses, 1);
    rejectWeak(hypotheses, rejected);
    for (CDropCapHypothesis& hypothesis : hypotheses)
        hypothesis.Quality = expert.GetQuality(hypothesis.Components);
    rejectWeak(hypotheses, rejected);
    rateHeights(hypotheses, 2);
    rejectRivals(hypotheses, rejected);
    return rejected;
}

// Applying

void detachDropCaps(const CParagraphs& paragraphs, CDropCaps& dropCaps)
{
    for (const auto& paragraph : paragraphs) {
        if (paragraph->GetDropCap()) {
            // The list is searched while the paragraph still points to the drop cap. Calculate
            // must follow, because GetLines is an internal error without it and hasPlaceOfItsOwn
            // reads the lines next. It also finds edges and indent afresh, which RemoveDropCap
            // would keep.
            std::erase(dropCaps, paragraph->GetDropCap());
            paragraph->SetDropCap(nullptr);
            paragraph->Calculate();
        }
    }
}

// Those of a dissolved paragraph's drop cap are there already.
void addLeftovers(const CComponents& components, CComponents& leftovers)
{
    for (const auto& component : components) {
        if (std::ranges::find(leftovers, component) == leftovers.end())
            leftovers.Add(component);
    }
}

void attach(const CDropCapHypothesis& hypothesis, CParagraphs& paragraphs, CDropCaps& dropCaps)
{
    const auto& target = hypothesis.Paragraphs.back();
    // Its rivals are detached by now, so a drop cap that is still here is the one that the hypothesis came from.
    auto dropCap = target->GetDropCap();
    if (dropCap) {
        std::erase(dropCaps, dropCap);
    } else {
        // Needed for a letter from an incut, and also when a rejected claim to the same paragraph
        // has taken its former drop cap away.
        dropCap = CDropCapDocumentModelObject::Create(target->GetSource());
        dropCap->SetInverted(hypothesis.Components[0]->IsInverted);
        for (const auto& component : hypothesis.Components)
            dropCap->AddComponent(component);
        dropCap->SetCalculated();
    }

    // Reversed, the target comes first and is skipped, so it isn't merged into itself. The lines
    // may be added in any order, as Calculate sorts them.
    for (const auto& above : hypothesis.Paragraphs | std::views::reverse | std::views::drop(1)) {
        for (const auto& line : above->GetLines())
            target->AddLine(line);
        std::erase(paragraphs, above);
    }
    target->SetDropCap(dropCap);
    target->Calculate();
    dropCaps.Add(dropCap);
}

// No line runs into the rectangle, and those in its rows are all on one side of it.
bool isBesideText(const CSRect& rect, const CParagraphs& paragraphs)
{
    // A line centred exactly on the rectangle counts for both sides and makes the answer no.
    // Without lines in its rows the answer is yes.
    bool hasTextOnLeft = false, hasTextOnRight = false;
    for (const auto& paragraph : paragraphs) {
        if (GetVertOverlap(paragraph->GetRect(), rect) == 0)
            continue;
        for (const auto& line : paragraph->GetLines()) {
            if (Intersects(line->GetRect(), rect))
                return false;
            if (GetVertOverlap(line->GetRect(), rect) > 0) {
                hasTextOnLeft |= GetCenterX(line->GetRect()) <= GetCenterX(rect);
                hasTextOnRight |= GetCenterX(line->GetRect()) >= GetCenterX(rect);
            }
        }
    }
    return !(hasTextOnLeft && hasTextOnRight);
}

// From the left of the region to the right of the rectangle, between the paragraphs above and below it.
CSRect getNiche(const CSRect& rect, const CParagraphs& paragraphs, const CSRect& regionRect)
{
    // For a rectangle in rows 320 to 400, a paragraph that ends at 300 and one that begins at 450
    // leave a niche from 300 to 450. A paragraph that shares rows with the rectangle doesn't
    // narrow it.
    CSRect niche(regionRect.left, regionRect.top, rect.right, regionRect.bottom);
    for (const auto& paragraph : paragraphs) {
        const CSRect& text = paragraph->GetRect();
        if (GetHorzOverlap(text, rect) == 0)
            continue;
        if (text.bottom <= rect.top)
            niche.top = std::max(niche.top, text.bottom);
        else if (text.top >= rect.bottom)
            niche.bottom = std::min(niche.bottom, text.top);
    }
    return niche;
}

}

CParagraphDropCapsCorrector::CParagraphDropCapsCorrector(const Image::IRegion& region,
    const Corvaine::IPageObjects& page, Corvaine::IRecognizer* recognizer, bool recognitionMode)
    : regionRect(GetRegionRect(region)), page(page), recognizer(recognizer), recognitionMode(recognitionMode)
{
}

void CParagraphDropCapsCorrector::Correct(
    CBuiltParagraphs& built, CExtractedLines& extracted, CTextColumnIncuts& incuts) const
{
    // The proposals are made without the recogniser; judge brings it in for those that pass the
    // first rating by height.
    CHypotheses accepted = proposeHypotheses(built.Paragraphs, incuts, page, {page, nullptr, recognitionMode});
    const CHypotheses rejected = judge(accepted, {page, recognizer, recognitionMode});
    // This comes before the releases, because an incut that is still here keeps new ones out of
    // its niche.
    for (const CDropCapHypothesis& hypothesis : accepted)
        std::erase_if(incuts, [&](const CTextColumnIncut& incut) { return Intersects(incut.Rect, hypothesis.Rect); });

    // The incuts of one round don't stand in each other's way.
    CTextColumnIncuts newIncuts;
    const auto release = [&](const CSRect& rect, const CComponents& components) {
        if (!areIncutsDisabled && hasPlaceOfItsOwn(rect, built.Paragraphs, extracted, incuts))
            newIncuts.Add({.Rect = rect, .Side = TIncutSide::Left, .Kinds = ISK_DropCaps, .IsSingleObject = true});
        else
            addLeftovers(components, extracted.LeftoverFragments);
    };
    for (const CDropCapHypothesis& hypothesis : rejected) {
        detachDropCaps(hypothesis.Paragraphs, extracted.DropCaps);
        release(hypothesis.Rect, hypothesis.Components);
    }
    // Emptied for the second round: set-aside drop caps are tested against the incuts of the first
    // round, but not against each other.
    incuts.AppendArray(std::exchange(newIncuts, {}));
    for (const auto& dropCap : built.SetAsideDropCaps)
        release(dropCap->GetRect(), dropCap->GetComponents());
    incuts.AppendArray(newIncuts);

    // Attaching comes last. If it came before the rejected ones, detachDropCaps would take the new
    // drop cap off a paragraph that a rejected hypothesis claims too.
    for (const CDropCapHypothesis& hypothesis : accepted)
        attach(hypothesis, built.Paragraphs, extracted.DropCaps);
}

bool CParagraphDropCapsCorrector::hasPlaceOfItsOwn(const CSRect& rect, const CParagraphs& paragraphs,
    const CExtractedLines& extracted, const CTextColumnIncuts& incuts) const
{
    const CSRect niche = getNiche(rect, paragraphs, regionRect);
    if (!isBesideText(rect, paragraphs) ||
        std::ranges::any_of(incuts, [&](const CTextColumnIncut& incut) { return Intersects(incut.Rect, niche); }))
        return false;

    const auto getLeftoversArea = [&](const CSRect& place) {
        const auto isThere = [&](const auto& fragment) { return Intersects(fragment->GetRect(), place); };
        return SumRectAreas(extracted.LeftoverFragments | std::views::filter(isThere));
    };
    // At 144 dots per inch 16 points are 32 pixels, so leftovers of up to 1024 square pixels may
    // stand around the rectangle. Those that touch the rectangle are subtracted: the components of
    // a dissolved paragraph's drop cap are among the leftovers already and must not count against
    // it.
    const long long maxStrangerSize = PointsToPixels(maxStrangerSizeInPoints, page.GetContent()->GetResolution());
    return getLeftoversArea(niche) - getLeftoversArea(rect) <= maxStrangerSize * maxStrangerSize;
}

}
