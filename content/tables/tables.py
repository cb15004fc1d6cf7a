"""Reads the tables in this folder for the programs that draw; NOTES.md describes their format."""
import os
import re

HERE = os.path.dirname(os.path.abspath(__file__))


def value(column, cell):
    if cell == '-':
        return '#ffffff' if 'Color' in column else 0
    return int(cell) if re.fullmatch(r'-?\d+', cell) else float(cell) if re.fullmatch(r'-?\d+\.\d+', cell) else cell


def read(name):
    """The rows by their ShortCode. An empty cell is 0, or white; a column that sets others stays beside them."""
    rows, headings, always, copies = {}, None, {}, []
    for line in open(os.path.join(HERE, name + '.txt'), encoding='utf-8'):
        if line.startswith('#'):
            continue
        line = re.sub(r'\s+# .*', '', line).strip()
        rule = re.match(r'(\w+(?: \w+)*?) (is|sets|names?) (\S.*)', line)
        cells = re.split(' {2,}', line)
        if not line:
            headings = None
        elif headings:
            row = {column: value(column, cell) for column, cell in zip(headings, cells)}
            rows.setdefault(row['ShortCode'], dict(always)).update(row)
        elif not rule:
            headings = cells
        elif rule[2] == 'is':
            always[rule[1]] = value(rule[1], rule[3])
        elif rule[2] == 'sets':
            copies.append((rule[1], rule[3].split()))
    for row in rows.values():
        for column, others in copies:
            row.update(dict.fromkeys(others, row[column]))
    return rows
