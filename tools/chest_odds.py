#!/usr/bin/env python3
"""Writes the pages that tell players how likely each prize of a chest is, from content/text/standins/store.json. Run it
in the project's root after you change prizes."""
import csv
import glob
import json
import os
import re

PAGES = {"": "", "ar": "arabic", "de": "de", "ja": "ja", "ko": "ko", "ru": "ru", "th": "th", "zh-Hans": "zhs", "zh-Hant": "zht"}


def load(path):
    with open(path) as file:
        return json.loads(re.sub(r'("(?:\\.|[^"\\])*")|//[^\n]*', lambda found: found.group(1) or "", file.read()))


def texts(language):
    found = {}
    for path in glob.glob(f"content/text/Languages/{language}/*.csv"):
        with open(path) as file:
            found.update({row[0]: row[1] for row in csv.reader(file) if len(row) > 1})
    return found


def name(text, good):
    for key in f"ID_{good}", f"ID_DISPLAYABLERESOURCE_{good.upper()}_NAME":
        if key in text:
            return text[key]
    return f"{text[f'ID_{good}_TEHLANI']} / {text[f'ID_{good}_KOVANT']}"


def percent(text, value, language):
    number = f"{value:.1f}"
    if language in ("de", "ru"):
        number = number.replace(".", ",")
    return text["ID_GENERIC_PERCENT"].replace("{number}", number)


def main():
    chests = load("content/text/standins/store.json")["gacha"]
    items = {}
    for path in glob.glob("content/rules/world/Items/*.json"):
        items.update(load(path))
    for page, language in PAGES.items():
        text = texts("common") | (texts(language) if language else {})
        title = text["ID_STORE_TOS_PT3"]
        lines = [title[0].upper() + title[1:]]
        for box in chests["boxes"]:
            lines += ["", text[box["displayname"]]]
            for category, draws in box["draws"].items():
                prizes = chests["categories"][category]
                lines += ["", f"{draws} ×"]
                for line, weight in prizes.items():
                    _, good, count = line.split(":")
                    row = items.get(good, {})
                    other = row.get("factionSwap") if row.get("faction", "All") != "All" else None
                    names = " / ".join(name(text, each) for each in (good, other) if each)
                    lines.append(f"{percent(text, 100 * weight / sum(prizes.values()), language)}: {count} {names}")
        with open(os.path.join("content/text/standins/pages", page, "chests.txt"), "w") as file:
            file.write("\n".join(lines) + "\n")


main()
