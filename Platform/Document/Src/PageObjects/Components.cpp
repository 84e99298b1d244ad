/*
 * Makes measured components out of runs of ink. ShareOut creates a component for each piece and
 * notes for each run whom it belongs to; layTogether merges the rules with the remaining ink;
 * MeasureOwners then fills in the components from the runs. CreateComponents does this for a plain
 * image, FindComponents for a page whose rules are known. Throughout, the list of owners runs
 * parallel to the runs, with a null for the mark that ends a row, and steps that add to one must
 * add to the other.
 */
#include "Platform/Document/Src/PageObjects/Components.h"

namespace Velmora::PageObjects {

COwnedInk ShareOut(CInkRows ink, const CInkPieces& pieces, Vtl::CArray<Vtl::CPtr<CRasterComponent>>& components)
{
    // The list must come in empty, as pieces are looked up below by their number from 0 on.
    components.Reserve(pieces.Pieces.Size());
    for (const CInkPiece& piece : pieces.Pieces) {
        components.push_back(new CRasterComponent);
        components.back()->HoleCount = piece.HoleCount;
    }
    Vtl::CArray<CRasterComponent*> owners;
    owners.Reserve(ink.Size());
    // The marks that end rows belong to no piece and get a null, which keeps both lists in step.
    for (const int piece : pieces.OfRun)
        owners.push_back(piece < 0 ? nullptr : components.data()[piece]);
    return {std::move(ink), std::move(owners)};
}

// Lays the rules and the other ink into one image. Runs that would touch lose a pixel: a letter's before a rule's.
static COwnedInk layTogether(const COwnedInk& letters, const CFoundRules& rules)
{
    // In order of rank: where two runs touch, the one from the earlier layer gives way.
    const COwnedInk* const layers[] = {&letters, &rules.Vertical, &rules.Horizontal};
    constexpr int count = 3;
    COwnedInk result{CInkRows(letters.Rows.Width()), {}};
    result.Rows.Reserve(letters.Rows.Height(), letters.Rows.Size());
    result.Owners.Reserve(letters.Rows.Size());
    for (int y = 0; y < letters.Rows.Height(); ++y) {
        const CSInterval* next[count];
        for (int i = 0; i < count; ++i)
            next[i] = layers[i]->Rows.Row(y);
        int lastEnd = -1;
        for (;;) {
            // Takes the leftmost run that is left in the row. If even that is an end mark, the
            // three layers are through with the row.
            int layer = 0;
            for (int i = 1; i < count; ++i)
                if (next[i]->start < next[layer]->start)
                    layer = i;
            if (Image::IsEndOfRuns(*next[layer]))
                break;
            // Owners are numbered through the whole layer, so the run's place is counted from the
            // first row.
            CRasterComponent* const owner = layers[layer]->Owners[next[layer] - layers[layer]->Rows.Row(0)];
            CSInterval run = *next[layer]++;
            // After a run that ended at 10, one from 10 to 15 becomes 11 to 15.
            run.start += run.start == lastEnd;
            // A letter's run from 5 to 10 before a rule that starts at 10 ends at 9, and the rule
            // stays whole.
            for (int upper = layer + 1; upper < count; ++upper)
                run.end -= run.end == next[upper]->start;
            // A run of a single pixel may vanish here, which is why FindComponents looks for empty
            // components at the end.
            if (run.IsEmpty())
                continue;
            result.Rows.AddRun(run);
            result.Owners.push_back(owner);
            lastEnd = run.end;
        }
        result.Rows.CloseRow();
        result.Owners.push_back(nullptr);
    }
    return result;
}

namespace {

// By default a row without ink: the loop stops at the end mark before it would read the owner.
struct COwnedRow {
    const CSInterval* Run = &Image::EndOfRuns;
    CRasterComponent* const* Owner = nullptr;
};

}

// Calls visit(owner, from, to) for the columns in which the row has ink and its neighbour none of the same owner.
template<class TVisit>
static void visitChanges(COwnedRow row, COwnedRow neighbour, const TVisit& visit)
{
    for (; !Image::IsEndOfRuns(*row.Run); ++row.Run, ++row.Owner) {
        int from = row.Run->start;
        const int to = row.Run->end;
        for (; neighbour.Run->start < to; ++neighbour.Run, ++neighbour.Owner) {
            const int end = neighbour.Run->end;
            // A run from 2 to 10 over one of the same owner from 4 to 6 is visited from 2 to 4 and
            // from 6 to 10. Ink of another owner counts as none.
            if (end > from && *neighbour.Owner == *row.Owner) {
                if (from < neighbour.Run->start)
                    visit(**row.Owner, from, neighbour.Run->start);
                from = end;
            }
            if (end > to)
                break; // it may lie beside the next run, too
        }
        if (from < to)
            visit(**row.Owner, from, to);
    }
}

// Columns are only looked at where ink begins or ends in them: a large dark area costs no more than its outline.
void MeasureOwners(const COwnedInk& ink)
{
    std::vector<short> tops(ink.Rows.Width()); // by column: where its last stretch of ink began
    COwnedRow above;
    // One round more than there are rows: the empty row at the end closes the stretches that reach
    // the bottom.
    for (int y = 0; y <= ink.Rows.Height(); ++y) {
        COwnedRow row;
        if (y < ink.Rows.Height())
            row = {ink.Rows.Row(y), ink.Owners.data() + ink.Rows.RowStart(y)};
        // Ends come before beginnings, since the second call overwrites the tops that this one
        // needs where one owner follows another. Ink that begins in row 3 and is missing in row 8
        // measures 5.
        visitChanges(above, row, [&](CRasterComponent& owner, int from, int to) {
            int longest = owner.MaxVertRun;
            for (int x = from; x < to; ++x)
                longest = std::max(longest, y - tops[x]);
            owner.MaxVertRun = static_cast<short>(longest);
        });
        visitChanges(row, above, [&](CRasterComponent& owner, int from, int to) {
            for (int x = from; x < to; ++x)
                tops[x] = static_cast<short>(y);
            owner.VertRuns += to - from;
        });
        // Must be kept before the loop below moves the row on to its end.
        above = row;
        for (; !Image::IsEndOfRuns(*row.Run); ++row.Run, ++row.Owner) {
            const CSInterval run = *row.Run;
            CRasterComponent& owner = **row.Owner;
            owner.SetRect(owner.GetRect() | CSRect(run.start, y, run.end, y + 1));
            // Counts are added to what the component already has, so it may be measured just once.
            owner.BlackPixels += run.Length();
            ++owner.HorzRuns;
            owner.MaxHorzRun = std::max(owner.MaxHorzRun, static_cast<short>(run.Length()));
        }
    }
}

Vtl::CPtr<const CExtendedRleImage> CreateExtendedImage(const Vtl::CPtr<Image::IImage>& image, const COwnedInk& ink)
{
    CExtendedRleImageData data;
    Vtl::CArray<const CRasterComponent*> owners;
    for (int y = 0; y < ink.Rows.Height(); ++y) {
        // The last owner of a row is the null of its end mark, and is left out.
        owners.assign(ink.Owners.begin() + ink.Rows.RowStart(y), ink.Owners.begin() + ink.Rows.RowStart(y + 1) - 1);
        data.AddLine(owners);
    }
    return new CExtendedRleImage(image, new CExtendedRleImageData(data)); // a copy has no room to spare
}

Vtl::CArray<Vtl::CPtr<CRasterComponent>> CreateComponents(Image::IImage& blackWhite)
{
    CInkRows ink = ReadInk(blackWhite);
    // Pieces are found first because the ink is moved away below.
    const CInkPieces pieces = FindPieces(ink);
    Vtl::CArray<Vtl::CPtr<CRasterComponent>> components;
    MeasureOwners(ShareOut(std::move(ink), pieces, components));
    return components;
}

CFoundComponents FindComponents(const CPageInk& ink, const CFoundRules& rules, const Vtl::CArray<bool>& isGround)
{
    CFoundComponents found;
    // Taking out rules can split a piece, so the rest is searched anew; without rules the page's
    // pieces still hold.
    const CInkPieces pieces = rules.Rules.empty() ? ink.Pieces : FindPieces(rules.Rest);
    found.Ink = ShareOut(rules.Rest, pieces, found.Components);
    for (int i = 0; i < pieces.Pieces.Size(); ++i) {
        const CInkPiece& piece = pieces.Pieces[i];
        // The flags are by the page's own pieces, so the new piece is traced back through its
        // first pixel. This has to come before the ink is replaced below, as FirstRun counts in
        // the rest alone.
        if (!isGround[ink.PieceAt(found.Ink.Rows[piece.FirstRun].start, piece.Rect.top)])
            found.Letters.push_back(found.Components[i]);
    }
    found.Columns = ink.Columns;
    if (!rules.Rules.empty()) {
        found.Ink = layTogether(found.Ink, rules);
        // The pixels given up between touching runs must go from the columns as well, or the two
        // images would differ.
        const CInkRows lost = Subtract(ink.Rows, found.Ink.Rows);
        found.Columns = Subtract(ink.Columns, Transpose(lost)); // quicker than to transpose all
    }
    // Done after the merging, so that lost pixels don't count and the rules' components are
    // measured, too.
    MeasureOwners(found.Ink);

    // Specks may have lost their only pixels beside a rule.
    const auto isEmpty = [](const auto& component) { return component->BlackPixels == 0; };
    std::erase_if(found.Components, isEmpty);
    std::erase_if(found.Letters, isEmpty);
    return found;
}

}
