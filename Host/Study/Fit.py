#!/usr/bin/python3
"""Adds up what Study found, and fits the weights of one judge to it.

    Fit.py FOLDER...                   where pages lose: what judges could win back, and what was never proposed
    Fit.py FOLDER... --judge NAME      weights for its features: a name, today's weight and the new one a line

FOLDER holds what Study wrote. Each question of a judge came with what the opposite answer would have done to the page:
that tells which answer was right, and how much it mattered. Weights of pairs begin with 1, all others correct today's
rule from 0; what the pages don't ask for stays there. None changes its sign: a fault never becomes a merit.

Five folds by document tell if it is worth it: the gain on pages that the weights weren't fitted to. Needs python3-numpy.
"""
import argparse
import collections
import json
import pathlib
import zlib

import numpy as np

FOLDS, STEPS = 5, 2000


def read(folders):
    """The pages and the questions asked on them."""
    for folder in folders:
        for path in sorted(pathlib.Path(folder).glob("*.jsonl")):
            page, *questions = map(json.loads, path.open())
            yield page, questions


def summarize(pages):
    lost, judges, lines = np.zeros(3), collections.Counter(), []
    for page, questions in pages:
        usual, best = page["usual"]["worth"], page["best"]["worth"]
        lost += 1 - usual, best - usual, 1
        gains = collections.Counter()
        for question in questions:
            gain = max((other["gain"] for other in question["alternatives"]), default=0)
            gains[question["judge"]] = max(gains[question["judge"]], gain)
        judges.update(gains)
        lines.append((1 - usual, best - usual, page["page"], [judge for judge, gain in gains.most_common(3) if gain > 0.01]))
    for loss, won, name, helpful in sorted(lines, reverse=True):
        if loss > 0.01:
            print(f"{loss:6.2f}{won:6.2f}  {name}  {', '.join(helpful)}")
    print(f"A page loses {lost[0] / lost[2]:.3f}, of which perfect judges would win back {lost[1] / lost[2]:.3f}. By judge:")
    for judge, gain in judges.most_common():
        print(f"{gain / lost[2]:8.4f}  {judge}")


def collect(pages, judge):
    """For each question: features, today's answer, which answer is right (1 or -1), how much it matters, its fold."""
    rows, names = [], None
    for page, questions in pages:
        document = pathlib.Path(page["page"]).stem.replace("_", "-").split("-")[0]
        for question in questions:
            if judge not in question["judge"]:
                continue
            names = names or list(question["features"])
            margin = question["answer"] / 512 - 1
            for other in question["alternatives"]:
                if other["gain"]:
                    right = np.sign(other["answer"] - 512) * np.sign(other["gain"])
                    rows.append((list(question["features"].values()), margin, right, abs(other["gain"]),
                                 zlib.crc32(document.encode()) % FOLDS))
    return names, *map(np.array, zip(*rows))


def fit(features, offset, right, weight, start, strength):
    """Weights near the start that give the right answers, by gradient descent on the logistic loss."""
    weights, speed = start.copy(), np.zeros(len(start))
    for _ in range(STEPS):
        score = offset + features @ weights
        pull = weight * right / (1 + np.exp(np.clip(right * score, -30, 30)))
        speed = 0.9 * speed + features.T @ pull / weight.sum() - strength * (weights - start)
        weights = weights + 0.1 * speed
        if start.any():
            weights = np.maximum(weights, 0)
    return weights


def main():
    parser = argparse.ArgumentParser(usage=__doc__)
    parser.add_argument("folders", nargs="+")
    parser.add_argument("--judge")
    options = parser.parse_args()
    if not options.judge:
        return summarize(read(options.folders))
    names, features, margin, right, weight, fold = collect(read(options.folders), options.judge)
    isPair = "Pair" in options.judge or "Sorter" in options.judge
    scale = np.maximum(np.abs(features).max(0), 1e-9) if not isPair else np.full(len(names), 25.)
    features = np.clip(features / scale, -1, 1)
    start, offset = np.full(len(names), float(isPair)), np.zeros(len(right)) if isPair else margin

    gain = lambda which, weights: (weight * right * (np.sign(offset + features @ weights) != np.sign(margin)))[which]
    print(f"{len(right)} questions that matter; today {(weight * (right == np.sign(margin))).sum() / weight.sum():.3f} are answered right")
    best = max(((sum(judged.sum() for judged in (
        weight[fold == f] * (np.sign((offset + features @ fit(features[fold != f], offset[fold != f], right[fold != f], weight[fold != f], start, strength))[fold == f]) == right[fold == f])
        for f in range(FOLDS))) / weight.sum(), strength) for strength in (1, 0.3, 0.1, 0.03, 0.01, 0.003)), default=None)
    print(f"on unseen documents {best[0]:.3f}, held to the start with {best[1]}")
    for name, before, after in zip(names, start, fit(features, offset, right, weight, start, best[1])):
        print(f"{name.split('::')[-1]:60}{before:8.2f}{after:8.2f}")


if __name__ == "__main__":
    main()
