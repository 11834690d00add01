"""Reads the command lines of the tools: --help prints a tool's documentation, and a wrong argument ends it with its usage."""
import argparse


def arguments(documentation):
    """Returns a parser with --help only. The tool adds its own arguments."""
    return argparse.ArgumentParser(description=documentation, formatter_class=argparse.RawDescriptionHelpFormatter)


def from_one(text):
    """The type of an argument that is a whole number from 1."""
    if not text.isdecimal() or int(text) < 1:
        raise argparse.ArgumentTypeError(f"{text} isn't a number from 1")
    return int(text)
